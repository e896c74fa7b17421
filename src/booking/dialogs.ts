import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    anytimeBookingConfirmationModal: DialogContract<Record<string, never>, boolean>
    removeMeetingModal: DialogContract<{ roomName: string }, boolean>
  }
}

export const dialogs: Dialogs = {
  anytimeBookingConfirmationModal: () => import('./rooms/discard-changes-modal.vue'),
  removeMeetingModal: () => import('./my-bookings/remove-meeting-modal.vue'),
}
