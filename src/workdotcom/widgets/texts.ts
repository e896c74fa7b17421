/**
 * Holds the navigation label, the page titles and the alert that ties scheduling and passes to the
 * wellness status.
 */
export const texts = {
  navLabel: 'Office visits',
  surveyPageTitle: 'Health Surveys',
  schedulePageTitle: 'Scheduling',
  shiftsPageTitle: 'Entry Passes',
  alertText:
    'Shift scheduling and entry passes are only available to individuals with a wellness status of "Available to Work". Your wellness status is updated based on your responses to health surveys.',
  viewSurveys: 'View surveys',
} as const
