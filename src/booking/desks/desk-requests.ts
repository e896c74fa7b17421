import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import type { Id } from '../../base/records/common'
import type { StreamFailure } from '../../base/records/stream'
import { dateFormatters } from '../../base/time/date-formatters'
import { minutesBetween, type TimeRange } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { deskReservationsChannel, type BookingDelegate } from '../../data/reservations/channels'
import { useTime } from '../../data/time-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { sendBookingRequest } from '../form/booking-request'
import { hasRequestedTimes } from '../form/requested-times'
import type { DeskBooking, NamedDesk } from '../my-bookings/desks/desk-booking'
import { showDeskFailureToast, showUnknownBookingToast } from '../my-bookings/desks/desk-failure-toast'
import { useDeskBookings } from '../my-bookings/desks/use-desk-bookings'
import { texts } from './texts'

/** The parts of a reservation request that do not report its outcome. */
function toReservation(deskId: Id, intervals: TimeRange[], delegate: BookingDelegate) {
  const { all } = useDeskBookings()
  const knownIds = new Set(all.value.map(({ reservationId }) => reservationId))
  const person = delegate.organizer ?? useUserInfo().email
  const isBooked = (interval: TimeRange) =>
    all.value.some(
      booking =>
        !knownIds.has(booking.reservationId) &&
        isSameId(booking.deskId, deskId) &&
        booking.organizer === person &&
        hasRequestedTimes(booking, interval),
    )
  return {
    request: () => deskReservationsChannel.reserve(deskId, intervals, delegate),
    isApplied: () => intervals.every(isBooked),
  }
}

/**
 * Books all intervals in one request and reports the outcome. Resolves with whether the server accepted it. `replaced`
 * are the bookings that were cancelled for it. They are restored if the server does not accept it.
 */
export function reserve(
  desk: NamedDesk,
  intervals: TimeRange[],
  delegate: BookingDelegate,
  replaced: readonly DeskBooking[] = [],
): Promise<boolean> {
  return sendBookingRequest({
    ...toReservation(desk.deskId, intervals, delegate),
    onSuccess(reservations = intervals) {
      for (const reservation of reservations) trackBooking('Desk Booked', desk, reservation)
      showSuccessToast('deskReserveSuccess', texts.deskToastSuccessReserve)
    },
    ...reportFailures('deskReservationFailed', replaced),
  })
}

/**
 * Changes a booking's time and reports a failure. Resolves with whether the server accepted the change. The caller then
 * calls `showUpdateSuccess`. For `replaced`, see `reserve`.
 */
export function updateBooking(
  desk: NamedDesk,
  reservationId: Id,
  interval: TimeRange,
  delegate: BookingDelegate,
  replaced: readonly DeskBooking[] = [],
): Promise<boolean> {
  const { findBooking } = useDeskBookings()
  return sendBookingRequest({
    request: () => deskReservationsChannel.update(desk.deskId, reservationId, interval, delegate),
    isApplied() {
      const booking = findBooking(reservationId)
      return !!booking && hasRequestedTimes(booking, interval)
    },
    onSuccess: () => trackBooking('Desk Updated', desk, interval),
    ...reportFailures('deskUpdateFailed', replaced),
  })
}

/** With `ephemeral: false`, the toast waits until the user has closed one that stays, instead of going before it. */
export const showUpdateSuccess = (options: { ephemeral: boolean }) =>
  showSuccessToast('deskUpdateSuccess', texts.deskToastSuccessUpdate, options)

/** Books cancelled bookings again, without a message. Resolves with those that the server does not accept. */
async function restoreBookings(bookings: readonly DeskBooking[]): Promise<DeskBooking[]> {
  const user: BookingDelegate = { organizedFor: null, organizer: null, organizerName: null }
  const now = useTime().now
  const current = bookings.filter(({ end }) => end > now)
  const results = await Promise.all(
    current.map(({ deskId, start, end }) =>
      sendBookingRequest({
        ...toReservation(deskId, [{ start: Math.max(start, now), end }], user),
        onFailure: () => {},
        onUnknown: () => {},
      }),
    ),
  )
  return current.filter((_, index) => !results[index])
}

function toLostBookings(bookings: readonly DeskBooking[]) {
  const { tz } = useCurrentBuilding()
  return bookings.map(({ deskName, start }) => ({ place: deskName, day: dateFormatters.monthDate(start, tz) }))
}

const reportFailures = (toastId: string, replaced: readonly DeskBooking[]) => ({
  async onFailure(failure: Partial<StreamFailure>) {
    const lost = await restoreBookings(replaced)
    trackFailure(failure.errorMessage)
    showDeskFailureToast(toastId, describeOverlap(failure), toLostBookings(lost))
  },
  /** The new booking may exist, and the old ones would overlap it. */
  onUnknown() {
    trackFailure()
    showUnknownBookingToast(toastId, toLostBookings(replaced))
  },
})

function trackBooking(eventName: string, { deskId, deskName }: NamedDesk, { start, end }: TimeRange) {
  const times = { 'Start Time': start, 'End Time': end, Duration: minutesBetween(start, end) }
  trackEvent(eventName, { 'Desk ID': deskId, 'Desk Name': deskName, ...times })
}

function showSuccessToast(id: string, title: string, options?: { ephemeral: boolean }) {
  emit('toast.showToast', { id, title: t(title), icon: { name: 'confirm' }, style: 'success', ...options })
}

function trackFailure(message?: string) {
  trackEvent('Error', { 'Error Name': 'Desk Booking Error', 'Error Message': message })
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
