import type { Dialogs } from '../kit/modals/priorities'

export const dialogs: Dialogs = {
  removeMeetingModal: () => import('./room-bookings/remove-meeting-modal.vue'),
}
