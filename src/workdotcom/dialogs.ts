/*
 * Declares the contracts of the Work.com dialogs and maps each name to a loader, which imports the
 * component only when it is called.
 */
import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    /** The result is true for "Decline". */
    workdotcomShiftDeclineModal: DialogContract<Record<string, never>, boolean>
    workdotcomAvailabilityPageModal: DialogContract
  }
}

export const dialogs: Dialogs = {
  workdotcomShiftDeclineModal: () => import('./shifts/shift-decline-modal.vue'),
  workdotcomAvailabilityPageModal: () => import('./schedule/availability-page-modal.vue'),
}
