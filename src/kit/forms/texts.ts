export const texts = {
  optional: 'Optional',
  removePhoto: 'Remove photo {number}',
} as const

export const sameInOtherLanguages = ['Optional']
