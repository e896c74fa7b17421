import { onScopeDispose } from 'vue'
import { useService } from '../../../base/services'
import { openDialog } from '../../../kit/modals/open-dialog'

/** Prompts the user before they leave the page with unsaved changes. Discarding always goes one step back. */
export function useLeaveGuard(hasUnsavedChanges: () => boolean) {
  const router = useService('router')
  let isLeaving = false

  /** Goes back without a prompt, unless the user is already opening another page. */
  function leave() {
    isLeaving = true
    if (!router.destination) router.goBack()
  }

  async function promptToDiscard() {
    if (await openDialog('anytimeBookingConfirmationModal', {}, { closeWithPage: true })) leave()
  }

  onScopeDispose(
    router.guardLeave(() => {
      if (isLeaving || !hasUnsavedChanges()) return true
      void promptToDiscard()
      return false
    }),
  )

  return { leave, cancelEditing: () => (hasUnsavedChanges() ? promptToDiscard() : leave()) }
}
