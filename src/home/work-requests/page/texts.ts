/**
 * English wording for the work request page, from the opening question to the thanks and the error
 * message. `as const` keeps the literal type of the strings.
 */
export const texts = {
  help: 'How can we help you?',
  workRequestContent:
    'File a work request here that will be sent to someone in your office that can resolve your issue.',
  thanks: 'Thanks!',
  receivedYourWork: "We've received your work request.",
  willBeInTouch: 'Someone will be in touch with you soon.',
  continue: 'Continue',
  formMoreDetail: "Give us more details about the issue you're experiencing.",
  submitAnonymously: 'Submit request anonymously',
  submit: 'Submit',
  workRequestError: 'Whoops! An error occurred submitting your work request. Please try again.',
} as const
