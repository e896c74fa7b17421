/**
 * Holds the English texts of the toasts; the error toasts pass theirs through `t()` when they are
 * raised.
 */
export const texts = {
  close: 'Close',
  genericErrorTitle: 'Error',
  genericErrorDescription: 'Something went wrong.',
  unknownOutcomeTitle: 'No response from the server',
  unknownOutcomeDescription: 'We don’t know whether this was done. Please check before you try again.',
} as const

export const sameInOtherLanguages = [texts.genericErrorTitle]
