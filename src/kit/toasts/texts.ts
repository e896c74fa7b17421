export const texts = {
  close: 'Close',
  genericErrorTitle: 'Error',
  genericErrorDescription: 'Something went wrong.',
} as const

export const sameInOtherLanguages = [texts.genericErrorTitle]
