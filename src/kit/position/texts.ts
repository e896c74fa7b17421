/**
 * Holds the label that marks the device's own position.
 */
export const texts = {
  devicePosition: 'You are here',
} as const
