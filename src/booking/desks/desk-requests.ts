import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import type { Id, Ms } from '../../base/records/common'
import type { StreamFailure } from '../../base/records/stream'
import { dateFormatters } from '../../base/time/date-formatters'
import { minutesBetween, type TimeRange } from '../../base/time/time-utils'
import { MINUTE } from '../../base/time/time-zone'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { deskReservationsChannel, type BookingDelegate } from '../../data/reservations/channels'
import { useTime } from '../../data/time-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { sendBookingRequest } from '../form/booking-request'
import type { DeskBooking, NamedDesk } from '../my-bookings/desks/desk-booking'
import { showDeskFailureToast, showUnknownBookingToast } from '../my-bookings/desks/desk-failure-toast'
import { useDeskBookings } from '../my-bookings/desks/use-desk-bookings'
import { texts } from './texts'

/** Compares in whole seconds, because requests send times without milliseconds. */
const isSameSecond = (a: Ms, b: Ms) => Math.floor(a / 1000) === Math.floor(b / 1000)

/** Whether the server's booking has the requested times. A server may move a start that has just passed to its own now. */
function hasTimes(booking: TimeRange, requested: TimeRange) {
  const { now } = useTime()
  const isMoved = requested.start <= now && booking.start > requested.start && booking.start <= now + MINUTE
  return isSameSecond(booking.end, requested.end) && (isMoved || isSameSecond(booking.start, requested.start))
}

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
        hasTimes(booking, interval),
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
 * Changes a booking's time and reports the outcome. Resolves with whether the server accepted the change. For
 * `replaced`, see `reserve`.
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
      return !!booking && hasTimes(booking, interval)
    },
    onSuccess() {
      trackBooking('Desk Updated', desk, interval)
      showSuccessToast('deskUpdateSuccess', texts.deskToastSuccessUpdate)
    },
    ...reportFailures('deskUpdateFailed', replaced),
  })
}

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

function showSuccessToast(id: string, title: string) {
  emit('toast.showToast', { id, title: t(title), icon: { name: 'confirm' }, style: 'success' })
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
