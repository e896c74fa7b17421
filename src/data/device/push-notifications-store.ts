import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Whether the phone shows the app's notifications. */
export const usePushNotifications = defineStore('pushNotifications', () => ({
  isNotificationStatus: ref(false),
  /** The system has asked the user, and will not do so again. */
  isPermissionAsked: ref(true),
}))
