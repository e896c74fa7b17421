import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { Notices } from './notifications-api'

/** Notifications for all users, and notifications for the user's location. */
export const useNotifications = defineStore('notifications', () => {
  const general = shallowRef<Notices>()
  const local = shallowRef<Notices>()
  return {
    /** Undefined until the first successful response. */
    globalNotifications: computed(() => general.value?.notifications),
    locationNotifications: computed(() => local.value?.notifications),
    getUnReadNotifications: computed(
      () => (general.value?.total_unread_notifications ?? 0) + (local.value?.total_unread_notifications ?? 0),
    ),
    setGlobalNotifications: (notices: Notices) => (general.value = notices),
    setLocationNotifications: (notices: Notices) => (local.value = notices),
  }
})
