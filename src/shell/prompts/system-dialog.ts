import { usePhone } from '../../base/phone'
import { useDevicePermissionsQueue } from '../../data/device/permissions-queue-store'

/**
 * Holds back queued prompts while an OS permission dialog is open. Not every phone reports that its dialog has closed,
 * so the app's resume event also releases the queue.
 */
export function holdPromptsDuring(prompt: string, openSystemDialog: (done: () => void) => void) {
  const queue = useDevicePermissionsQueue()
  queue.setIsSystemDialogOpen(prompt)
  const done = () => {
    unsubscribe()
    if (queue.isSystemDialogOpen !== prompt) return
    queue.setIsSystemDialogOpen(null)
    queue.setPreviousCustomModal(null)
  }
  const unsubscribe = usePhone().onResume(done)
  openSystemDialog(done)
}
