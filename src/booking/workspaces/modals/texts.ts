/**
 * Wording for the dialogs that reserve or cancel a workspace. `remainingSingular` has its 1
 * written out and takes no parameter, so it fits only a count of one.
 */
export const texts = {
  workspace: 'Workspace',
  when: 'When',
  visitor: 'Person',
  confirmTitle: 'Reserve this workspace?',
  buttonBookUser: 'Reserve for me',
  buttonBookGuest: 'Reserve for someone else',
  remainingPlural: 'You can reserve for {remaining} more visitors or colleagues.',
  remainingSingular: 'You can reserve 1 more visitor.',
  firstName: 'First Name',
  lastName: 'Last Name',
  email: 'Email',
  requiredField: 'Required field',
  invalidEmail: 'Invalid email address.',
  reserve: 'Reserve',
  cancel: 'Cancel',
  cancelTitle: 'Cancel this reservation?',
  confirmCancel: 'Yes, cancel this reservation',
  keep: 'No, keep it',
} as const

/**
 * Repeats the value of `texts.visitor`, so the two must change together.
 */
export const sameInOtherLanguages = ['Person']
