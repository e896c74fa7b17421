/*
 * Registers the desk intro modal by name and imports its component on demand.
 */
import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    setDeskIntroModal: DialogContract
  }
}

export const dialogs: Dialogs = {
  setDeskIntroModal: () => import('./set-desk-intro/set-desk-intro-modal.vue'),
}
