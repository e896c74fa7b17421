import { trackEvent, type Properties } from '../../../base/analytics'
import { emit } from '../../../base/events'
import type { Id } from '../../../base/records/common'
import { deskReservationsChannel, type BookingDelegate } from '../../../data/reservations/channels'
import { sendBookingRequest } from '../../form/booking-request'
import type { NamedDesk } from './desk-booking'
import { hideDeskFailureToasts, showDeskFailureToast, showUnknownBookingToast } from './desk-failure-toast'
import { useDeskBookings } from './use-desk-bookings'

interface Options {
  delegate?: BookingDelegate | undefined
  /** Further properties of the analytics event. */
  tracking: Properties
  /** Already translated. Without it, a success shows no toast. */
  successTitle?: string
  /** Called if nobody knows whether the server has cancelled them. */
  onUnknown?: () => void
}

/** Cancels bookings in one request and reports the outcome. Resolves with whether the server accepted it. */
export function cancelDeskBookings(desk: NamedDesk, reservationIds: Id[], options: Options): Promise<boolean> {
  const { delegate, tracking, successTitle: title } = options
  const { findBooking } = useDeskBookings()
  hideDeskFailureToasts()
  return sendBookingRequest({
    request: () => deskReservationsChannel.cancel(desk.deskId, reservationIds, delegate),
    isApplied: () => !reservationIds.some(findBooking),
    isCancellation: true,
    onSuccess() {
      const properties = { 'Booking Type': 'desk', ...tracking, 'Desk ID': desk.deskId, 'Desk Name': desk.deskName }
      trackEvent('Booking Cancelled', properties)
      if (title)
        emit('toast.showToast', { id: 'deskCancellationSuccess', title, icon: { name: 'cancel' }, style: 'success' })
    },
    onFailure: () => showDeskFailureToast('deskCancellationFailed'),
    onUnknown() {
      showUnknownBookingToast('deskCancellationFailed')
      options.onUnknown?.()
    },
  })
}
