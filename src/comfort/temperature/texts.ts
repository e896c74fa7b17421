/**
 * Labels for the current status; `{{room}}` is a placeholder for the room.
 */
export const texts = {
  currentStatus: 'Current Status',
  currentStatusForRoom: 'Current Status for room {{room}}',
} as const
