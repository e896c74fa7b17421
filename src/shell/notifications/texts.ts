/**
 * Supplies the labels and the empty-list message for the notifications.
 */
export const texts = {
  general: 'General',
  locationBased: 'My Locations',
  notifications: 'Notifications',
  unread: 'Unread',
  nothing: 'There are no notifications for you.',
} as const

export const sameInOtherLanguages = [texts.general, texts.notifications]
