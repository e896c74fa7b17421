import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Whether the phone shows the app's notifications. */
export const usePushNotifications = defineStore('pushNotifications', () => ({
  isNotificationStatus: ref(false),
  /** The OS has already shown its permission dialog and will not show it again. */
  isPermissionAsked: ref(true),
}))
