/*
 * Registers the booking dialogs with the modal kit in two halves. The module augmentation types
 * what each dialog name is opened with, and `dialogs` maps the same names to functions that import
 * the components. A dialog has to be added, renamed or removed in both halves.
 */
import type { DeskCheckIn } from '../base/records/stream'
import type { TimeRange } from '../base/time/time-utils'
import type { CancelledBooking } from '../data/reservations/user-check-in-store'
import type { Dialogs } from '../kit/modals/priorities'
import type { CheckInItem } from './check-in/use-check-in'
import type { DeskBooking } from './my-bookings/desks/desk-booking'
import type { Visitor } from './workspaces/visitor'

declare module '../kit/modals/priorities' {
  interface QueuedModals {
    'book-spot-modal-cancel': { spotName: string; date: string; onBehalfOf: Visitor | null }
    'book-spot-modal-confirm': {
      spotName: string
      date: string
      isBookableByUser: boolean
      visitorsLeft: number
      /**
       * The choice comes back through this callback, which the opener passes in with the data.
       */
      onChoose: (isForUser: boolean) => void
    }
    'book-spot-modal-visitor': { visitorsLeft: number; onReserve: (visitor: Visitor) => void }
    'booking-conflict-modal': { oldBookings: readonly TimeRange[] }
    'desk-check-in-confirmation-modal': { desk: CheckInItem }
    'desk-cancel-confirmation-modal': { desk: CheckInItem }
  }
  // `DialogContract` needs no import, because names in this block also resolve against the exports
  // of the augmented module.
  interface DialogContracts {
    /**
     * `Record<string, never>` admits only an empty object, so this dialog is opened without data.
     */
    anytimeBookingConfirmationModal: DialogContract<Record<string, never>, boolean>
    deskCancelModal: DialogContract<{ booking: DeskBooking }>
    deskAutoCancelModal: DialogContract<{ booking: CancelledBooking }>
    deskCheckInModal: DialogContract<{ booking: DeskCheckIn }>
    removeMeetingModal: DialogContract<{ roomName: string }, boolean>
  }
}

/**
 * The `import()` calls sit inside functions, so a component is requested when its entry is called,
 * not when this module loads.
 */
export const dialogs: Dialogs = {
  // Key and file name differ here, so searching for one does not find the other.
  anytimeBookingConfirmationModal: () => import('./rooms/discard-changes-modal.vue'),
  'book-spot-modal-cancel': () => import('./workspaces/modals/book-spot-modal-cancel.vue'),
  'book-spot-modal-confirm': () => import('./workspaces/modals/book-spot-modal-confirm.vue'),
  'book-spot-modal-visitor': () => import('./workspaces/modals/book-spot-modal-visitor.vue'),
  'booking-conflict-modal': () => import('./desks/booking-conflict-modal.vue'),
  'desk-check-in-confirmation-modal': () => import('./check-in/desk-check-in-confirmation-modal.vue'),
  'desk-cancel-confirmation-modal': () => import('./check-in/desk-cancel-confirmation-modal.vue'),
  deskCancelModal: () => import('./my-bookings/desks/desk-cancel-modal.vue'),
  deskAutoCancelModal: () => import('./check-in/desk-auto-cancel-modal.vue'),
  deskCheckInModal: () => import('./check-in/desk-check-in-modal.vue'),
  removeMeetingModal: () => import('./my-bookings/remove-meeting-modal.vue'),
}
