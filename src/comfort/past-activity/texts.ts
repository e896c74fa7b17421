/**
 * Holds the wording for past activity; the accessibility labels contain named placeholders to fill
 * in.
 */
export const texts = {
  yesterday: 'yesterday',
  anonymous: 'Anonymous',
  warm: 'warm',
  cool: 'cool',
  warmOrCoolAccessibilityLabel: '{userFullName} requested to {warmOrCool} the room at {dateTime}',
  imAuraloAccessibilityLabel: '{userFullName} is comfortable with the room temperature at {dateTime}',
} as const
