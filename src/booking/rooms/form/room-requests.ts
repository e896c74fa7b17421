/*
 * Sends new and changed room bookings to the server and reports the outcome in toasts. Both
 * exported functions first hide earlier failure toasts, then give `sendBookingRequest` the channel
 * call, an `isApplied` check against the user's own reservation list, and callbacks for success
 * and failure. A new booking is recognised by an id that was not in the list before sending, a
 * change by its reservation id together with the requested times and title. Creation is tracked
 * before the request is sent, a change only once it has succeeded.
 */
import { trackEvent } from '../../../base/analytics'
import { emit } from '../../../base/events'
import type { RoomBooking, RoomEvent } from '../../../base/records/bookings'
import { dateFormatters } from '../../../base/time/date-formatters'
import { minutesBetween } from '../../../base/time/time-utils'
import { t } from '../../../base/translator'
import { isSameId } from '../../../base/utils/id-utils'
import { cloneEvent } from '../../../data/availability/calendar-event'
import { getIds } from '../../../data/availability/own-bookings'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { roomChannel } from '../../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { tEscaped } from '../../../kit/text/escape-html'
import { sendBookingRequest } from '../../form/booking-request'
import { hasRequestedTimes } from '../../form/requested-times'
import { hideRoomFailureToasts, showRoomFailureToast } from '../../my-bookings/room-booking-actions'
import { texts } from '../texts'

/**
 * Reads the store anew on each call, so the `isApplied` checks see the list as it is then, not as
 * it was when the request was sent.
 */
const getOwnBookings = () => useUserReservationsSubscription().response.room

function showSuccessToast(id: string, description: string) {
  emit('toast.showToast', { id, description, icon: { name: 'confirm' }, duration: 5000 })
}

/**
 * Without `booking` this is a new reservation, and any title other than an empty one counts as
 * changed.
 */
function trackReserveRoom({ startDate, endDate, title }: RoomBooking, booking?: RoomEvent) {
  trackEvent('Meeting Room Reservation Sent', {
    'Start Time': startDate,
    'End Time': endDate,
    Duration: minutesBetween(Date.parse(startDate), Date.parse(endDate)),
    'Meeting Name Changed': title !== (booking?.title ?? ''),
    'Reservation Edited': booking !== undefined,
    'Meeting Extended': false,
  })
}

/** Books a room and shows the outcome in a toast. Resolves with whether the server accepted. */
export function reserveRoom(request: RoomBooking): Promise<boolean> {
  const [start, end] = [Date.parse(request.startDate), Date.parse(request.endDate)]
  // The toast shows the times in the building's time zone, which can differ from that of the
  // user's device.
  const [startDate, endDate] = [start, end].map(time => dateFormatters.timeString(time, useCurrentBuilding().tz))
  hideRoomFailureToasts()
  // Must be read before sending. Otherwise the new booking could already be in the set, and
  // `isApplied` would not recognise it.
  const idsBefore = getIds(getOwnBookings())
  emit('userRequest.made', { requestType: 'bookRoom' })
  trackReserveRoom(request)
  return sendBookingRequest({
    request: () => roomChannel.reserve(request),
    isApplied: () =>
      getOwnBookings().some(
        own =>
          !idsBefore.has(String(own.id)) &&
          isSameId(own.room.id, request.locationId) &&
          hasRequestedTimes(own, { start, end }),
      ),
    onSuccess: () => showSuccessToast('roomReservationReceived', t(texts.bookingConfirmed, { startDate, endDate })),
    onFailure: ({ errorMessage }) => showRoomFailureToast('roomReservationFailed', errorMessage),
  })
}

/** Changes a booking and shows the outcome in a toast. Resolves with whether the server accepted. */
export function updateRoomReservation(request: RoomBooking, booking: RoomEvent): Promise<boolean> {
  hideRoomFailureToasts()
  const { reservationId } = booking
  // The server replaces an empty title with its own.
  const times = { start: Date.parse(request.startDate), end: Date.parse(request.endDate) }
  const matchesRequest = (meeting: Pick<RoomEvent, 'start' | 'end' | 'title'>) =>
    hasRequestedTimes(meeting, times) && (!request.title || meeting.title === request.title)
  // If only guests or the link change, the old booking already matches the request. `isApplied`
  // then returns undefined, because true would confirm a change that may not have arrived.
  return sendBookingRequest({
    request: () =>
      roomChannel.updateReservation({ ...request, reservationId, previousViewingEvent: cloneEvent(booking) }),
    // The user's reservation list has no guests or links, so only a changed time or title can be confirmed from it.
    isApplied: () =>
      matchesRequest(booking)
        ? undefined
        : getOwnBookings().some(own => isSameId(own.id, reservationId) && matchesRequest(own)),
    onSuccess() {
      showSuccessToast('reservationUpdateReceived', tEscaped(texts.bookingSaved, { title: request.title }))
      trackReserveRoom(request, booking)
    },
    onFailure: ({ errorMessage }) => showRoomFailureToast('reservationUpdateFailed', errorMessage),
  })
}
