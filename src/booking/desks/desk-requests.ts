import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import type { Id, Ms } from '../../base/records/common'
import type { StreamFailure } from '../../base/records/stream'
import { minutesBetween, type TimeRange } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { deskReservationsChannel, type BookingDelegate } from '../../data/reservations/channels'
import { useUserInfo } from '../../data/user/user-info-store'
import { sendBookingRequest } from '../form/booking-request'
import type { NamedDesk } from '../my-bookings/desks/desk-booking'
import { showDeskFailureToast } from '../my-bookings/desks/desk-failure-toast'
import { useDeskBookings } from '../my-bookings/desks/use-desk-bookings'
import { texts } from './texts'

/** Compares in whole seconds, because requests send times without milliseconds. */
const isSameSecond = (a: Ms, b: Ms) => Math.floor(a / 1000) === Math.floor(b / 1000)

/** Books all intervals in one request and reports the outcome. Resolves with whether the server accepted it. */
export function reserve(desk: NamedDesk, intervals: TimeRange[], delegate: BookingDelegate): Promise<boolean> {
  const { all } = useDeskBookings()
  const knownIds = new Set(all.value.map(({ reservationId }) => reservationId))
  const person = delegate.organizer ?? useUserInfo().email
  // Only the ends are compared, because a server may move a start that has just passed.
  const isBooked = (interval: TimeRange) =>
    all.value.some(
      ({ reservationId, deskId, organizer, end }) =>
        !knownIds.has(reservationId) &&
        isSameId(deskId, desk.deskId) &&
        organizer === person &&
        isSameSecond(end, interval.end),
    )

  return sendBookingRequest({
    request: () => deskReservationsChannel.reserve(desk.deskId, intervals, delegate),
    isApplied: () => intervals.every(isBooked),
    onSuccess(reservations = intervals) {
      for (const reservation of reservations) trackBooking('Desk Booked', desk, reservation)
      showSuccessToast('deskReserveSuccess', texts.deskToastSuccessReserve)
    },
    onFailure: failure => reportFailure('deskReservationFailed', failure),
  })
}

/** Changes a booking's time and reports the outcome. Resolves with whether the server accepted the change. */
export function updateBooking(desk: NamedDesk, reservationId: Id, interval: TimeRange, delegate: BookingDelegate) {
  const { findBooking } = useDeskBookings()
  return sendBookingRequest({
    request: () => deskReservationsChannel.update(desk.deskId, reservationId, interval, delegate),
    isApplied() {
      const booking = findBooking(reservationId)
      return !!booking && isSameSecond(booking.start, interval.start) && isSameSecond(booking.end, interval.end)
    },
    onSuccess() {
      trackBooking('Desk Updated', desk, interval)
      showSuccessToast('deskUpdateSuccess', texts.deskToastSuccessUpdate)
    },
    onFailure: failure => reportFailure('deskUpdateFailed', failure),
  })
}

function trackBooking(eventName: string, { deskId, deskName }: NamedDesk, { start, end }: TimeRange) {
  const times = { 'Start Time': start, 'End Time': end, Duration: minutesBetween(start, end) }
  trackEvent(eventName, { 'Desk ID': deskId, 'Desk Name': deskName, ...times })
}

function showSuccessToast(id: string, title: string) {
  emit('toast.showToast', { id, title: t(title), icon: { name: 'confirm' }, style: 'success' })
}

function reportFailure(toastId: string, failure: Partial<StreamFailure>) {
  trackEvent('Error', { 'Error Name': 'Desk Booking Error', 'Error Message': failure.errorMessage })
  showDeskFailureToast(toastId, describeOverlap(failure))
}

/** Translates the server's overlap error and names the desk in conflict. Other failures stay as they are. */
function describeOverlap(failure: Partial<StreamFailure>): Partial<StreamFailure> {
  const { errorMessage, errorParams } = failure
  if (!errorParams || errorMessage !== texts.deskOverlapErrorMessage) return failure
  const translated = { ...failure, errorMessage: t(errorMessage) }
  if (!errorParams.desk) return translated
  const isComplete = errorParams.building && (errorParams.floor || errorParams.floor === 0)
  const description = isComplete ? texts.deskOverlapErrorDescription : texts.deskOverlapShortErrorDescription
  return { ...translated, errorDescription: t(description, errorParams) }
}
