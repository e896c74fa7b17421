/**
 * Holds the wording for the list of active health surveys, including the notice for an empty list.
 */
export const texts = {
  description: 'Here are the active health surveys you must complete in order to gain access to shift scheduling.',
  noSurveys: 'You have no health surveys to complete at this time.',
  surveyInfo: 'To begin submitting your shift availability, you must first complete this health survey.',
  takeSurvey: 'Take the Survey',
} as const
