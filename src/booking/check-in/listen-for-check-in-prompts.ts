import { on } from '../../base/events'
import { modalizer } from '../../kit/modals/modalizer'
import { openDialog } from '../../kit/modals/open-dialog'
import type { DeskBooking } from '../my-bookings/desks/desk-booking'

declare module '../../base/events' {
  interface Events {
    closeDeskAutoCancelModal: undefined
    openDeskCancelModal: DeskBooking
    closeDeskCancelModal: undefined
  }
}

/**
 * Opens and closes the check-in dialogs in response to bus events. Call it before the data stream opens, because missed
 * events are not emitted again.
 */
export function listenForCheckInPrompts() {
  on('openDeskCheckInModal', booking => void openDialog('deskCheckInModal', { booking }))
  on('closeDeskCheckInModal', () => modalizer('deskCheckInModal').close())
  on('openDeskAutoCancelModal', booking => void openDialog('deskAutoCancelModal', { booking }))
  on('closeDeskAutoCancelModal', () => modalizer('deskAutoCancelModal').close())
  on('openDeskCancelModal', booking => void openDialog('deskCancelModal', { booking }))
  on('closeDeskCancelModal', () => modalizer('deskCancelModal').close())
}
