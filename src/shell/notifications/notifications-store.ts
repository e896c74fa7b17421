import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { Notices } from './notifications-api'

const none: Notices = { notifications: [], total_unread_notifications: 0 }

/** What the building tells everybody, and those who sit in a certain place. */
export const useNotifications = defineStore('notifications', () => {
  const general = shallowRef(none)
  const local = shallowRef(none)
  return {
    globalNotifications: computed(() => general.value.notifications),
    locationNotifications: computed(() => local.value.notifications),
    getUnReadNotifications: computed(
      () => general.value.total_unread_notifications + local.value.total_unread_notifications,
    ),
    setGlobalNotifications: (notices: Notices) => (general.value = notices),
    setLocationNotifications: (notices: Notices) => (local.value = notices),
  }
})
