import { usePhone } from '../../base/phone'
import { useDevicePermissionsQueue } from '../../data/device/permissions-queue-store'

/**
 * No prompt comes while the system asks by itself. Not every phone says when its dialog has gone, but then the app
 * comes back to the front.
 */
export function holdPromptsDuring(prompt: string, ask: (done: () => void) => void) {
  const queue = useDevicePermissionsQueue()
  queue.setIsSystemDialogOpen(prompt)
  const done = () => {
    forget()
    if (queue.isSystemDialogOpen !== prompt) return
    queue.setIsSystemDialogOpen(null)
    queue.setPreviousCustomModal(null)
  }
  const forget = usePhone().onResume(done)
  ask(done)
}
