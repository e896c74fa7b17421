import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    removeMeetingModal: DialogContract<{ roomName: string }, boolean>
  }
}

export const dialogs: Dialogs = {
  removeMeetingModal: () => import('./my-bookings/remove-meeting-modal.vue'),
}
