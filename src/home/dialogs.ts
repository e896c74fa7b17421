import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    /** The result is true for "Release locker". */
    lockerCardModal: DialogContract<Record<string, never>, boolean>
  }
}

export const dialogs: Dialogs = {
  lockerCardModal: () => import('./cards/lockers/locker-card-modal.vue'),
}
