import type { Dialogs } from '../kit/modals/priorities'
import ReloadModal from './modals/reload-modal.vue'
import SessionTimeoutModal from './modals/session-timeout-modal.vue'

/** These two come with the first screen: they have to show when nothing can be loaded any more. */
export const dialogs: Dialogs = {
  reloadModal: () => Promise.resolve({ default: ReloadModal }),
  sessionTimeoutModal: () => Promise.resolve({ default: SessionTimeoutModal }),
}
