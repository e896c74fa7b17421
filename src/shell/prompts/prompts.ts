import { shallowRef } from 'vue'
import { on, type Events } from '../../base/events'
import { followPushPrompt } from '../../data/device/push-notifications'
import { modalizer } from '../../kit/modals/modalizer'

/** What waits for the answer to the question for the calendar. */
export const calendarRequest = shallowRef<Events['calendarPermissionModal.show']>()

/** Opens the dialogs in which the app asks for a permission, whoever needs it. */
export function listenForPrompts() {
  on('devicePermissionsQueue.open', prompt => modalizer(prompt).open())
  on('calendarPermissionModal.show', request => {
    calendarRequest.value = request
    modalizer('calendarPermissionModal').open()
  })
  followPushPrompt()
}
