/**
 * English wording of the form fields; `{number}` marks where a number is inserted.
 */
export const texts = {
  optional: 'Optional',
  removePhoto: 'Remove photo {number}',
  photoFailed: 'A photo could not be added. Please choose another one.',
} as const

export const sameInOtherLanguages = ['Optional']
