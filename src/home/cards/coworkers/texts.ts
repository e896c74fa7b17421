/**
 * Strings for finding coworkers by their workspace, plus an introduction that explains when
 * coworkers can find the user.
 */
export const texts = {
  findMyCoworkersTitle: 'Find My Coworkers',
  findDeskLocation: "Find your coworkers' workspace locations in your building.",
  findCoworkers: 'Find Coworkers',
  introTitle: 'Now you and your coworkers can find each other!',
  introText: 'When you set your workspace or reserve a desk your coworkers can find you!',
  gotIt: 'Got it!',
} as const
