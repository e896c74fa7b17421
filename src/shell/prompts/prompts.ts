import { on } from '../../base/events'
import { modalizer } from '../../kit/modals/modalizer'
import { openDialog } from '../../kit/modals/open-dialog'

/** Opens the permission prompts that other modules request through events. */
export function listenForPrompts() {
  on('devicePermissionsQueue.open', prompt => modalizer(prompt).open())
  on('IndoorPosition.openPreConnectModal', () => modalizer('preConnectModal').open())
  on('calendarPermissionModal.show', request => void openDialog('calendarPermissionModal', request))
}
