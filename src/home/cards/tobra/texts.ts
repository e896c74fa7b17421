/**
 * Holds the title, the prompt and the form labels.
 */
export const texts = {
  title: 'TOBRA, your digital People Assistant',
  subTitle: 'What may TOBRA assist you with?',
  submitRequest: 'Submit request',
  yourMessage: 'Your question',
} as const
