/**
 * Holds the wording for the approved shifts, from accepting or declining one to viewing its entry
 * pass, with notices for a pass that has to wait.
 */
export const texts = {
  description: 'Here is a list of your approved shifts and entry passes.',
  acceptShift: 'Accept',
  declineShift: 'Decline',
  viewEntryPass: 'View Entry Pass',
  shiftAccepted: 'You have accepted this shift. Your entry pass will be ready to view on the day of the shift.',
  waitingForDayOfSurvey:
    'A day of survey will be automatically generated before your shift starts. After completing the survey here, your entry pass will be available.',
  declineTitle: 'Decline Shift?',
  declineDescription: 'Declining this shift will permanently remove it from your available shifts.',
  cancel: 'Cancel',
} as const
