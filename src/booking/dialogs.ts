import type { DeskCheckIn } from '../base/records/stream'
import type { TimeRange } from '../base/time/time-utils'
import type { CancelledBooking } from '../data/reservations/user-check-in-store'
import type { Dialogs } from '../kit/modals/priorities'
import type { CheckInItem } from './check-in/use-check-in'
import type { DeskBooking } from './my-bookings/desks/desk-booking'

declare module '../kit/modals/priorities' {
  interface QueuedModals {
    'booking-conflict-modal': { oldBookings: readonly TimeRange[] }
    'desk-check-in-confirmation-modal': { desk: CheckInItem }
    'desk-cancel-confirmation-modal': { desk: CheckInItem }
  }
  interface DialogContracts {
    anytimeBookingConfirmationModal: DialogContract<Record<string, never>, boolean>
    deskCancelModal: DialogContract<{ booking: DeskBooking }>
    deskAutoCancelModal: DialogContract<{ booking: CancelledBooking }>
    deskCheckInModal: DialogContract<{ booking: DeskCheckIn }>
    removeMeetingModal: DialogContract<{ roomName: string }, boolean>
  }
}

export const dialogs: Dialogs = {
  anytimeBookingConfirmationModal: () => import('./rooms/discard-changes-modal.vue'),
  'booking-conflict-modal': () => import('./desks/booking-conflict-modal.vue'),
  'desk-check-in-confirmation-modal': () => import('./check-in/desk-check-in-confirmation-modal.vue'),
  'desk-cancel-confirmation-modal': () => import('./check-in/desk-cancel-confirmation-modal.vue'),
  deskCancelModal: () => import('./my-bookings/desks/desk-cancel-modal.vue'),
  deskAutoCancelModal: () => import('./check-in/desk-auto-cancel-modal.vue'),
  deskCheckInModal: () => import('./check-in/desk-check-in-modal.vue'),
  removeMeetingModal: () => import('./my-bookings/remove-meeting-modal.vue'),
}
