/**
 * Holds the modal's close label as a read-only literal type.
 */
export const texts = {
  closeModal: 'Close modal',
} as const
