/*
 * Cancels room bookings and leads from a booking to its edit page or the map. The confirmed path
 * asks in a dialog, announces the answer as an event, tracks the cancellation and then calls
 * `cancelRoomBooking`, which can also be called directly without the prompt. That function clears
 * old failure toasts, sends the request and shows a success toast only if the server accepted it.
 * The navigation half turns a booking into a location and leaves the order of page change and
 * location change to its helpers.
 */
import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import type { RoomReservation } from '../../base/records/bookings'
import { dateFormatters } from '../../base/time/date-formatters'
import { minutesBetween } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import { getIds } from '../../data/availability/own-bookings'
import { useLocationNavigation } from '../../data/current/location-navigation'
import { roomChannel } from '../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { openDialog } from '../../kit/modals/open-dialog'
import { tEscaped } from '../../kit/text/escape-html'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { hideToasts } from '../../kit/toasts/hide-toasts'
import { usePendingAction } from '../../kit/use-action'
import { sendBookingRequest } from '../form/booking-request'
import { showFailureToast } from '../form/failure-toast'
import { texts } from './texts'
import { useOpenPlacePage } from './use-open-place-page'

declare module '../../base/events' {
  interface Events {
    /** The prompt for cancelling a room booking has closed. */
    'removeMeetingModal.results': 'remove' | 'keep'
  }
}

type Meeting = Pick<RoomReservation, 'id' | 'title' | 'start' | 'end'>

export function showRoomFailureToast(id: string, errorMessage = '') {
  showFailureToast(id, { title: t(texts.somethingWrong), description: t(texts.contactSupport) }, { errorMessage })
}

/**
 * Has to list the id of each failure toast that a new attempt should clear, because an id missing
 * here stays on screen.
 */
export const hideRoomFailureToasts = () =>
  hideToasts(['roomReservationFailed', 'reservationUpdateFailed', 'roomReservationCancelFailed', 'unknownOutcome'])

function trackCancellation({ start, end }: Meeting) {
  // `toISOString` writes UTC, so a start at 9:00 in a UTC+1 zone is sent as 08:00.
  trackEvent('Meeting Room Reservation Cancelled', {
    'Start Time': new Date(start).toISOString(),
    'End Time': new Date(end).toISOString(),
    Duration: minutesBetween(start, end),
  })
}

/** Cancels without a confirmation. The success toast waits for `onCancelled`, which must not reject. */
export async function cancelRoomBooking({ id, title, start, end }: Meeting, onCancelled?: () => Promise<unknown>) {
  hideRoomFailureToasts()
  const isCancelled = await sendBookingRequest({
    request: () => roomChannel.cancelReservation(id),
    // A set compares without converting, so a numeric id 7 would not match the entry "7" without
    // `String`.
    isApplied: () => !getIds(useUserReservationsSubscription().response.room).has(String(id)),
    isCancellation: true,
    onFailure: () => showRoomFailureToast('roomReservationCancelFailed'),
  })
  if (!isCancelled) return false
  // The server has already cancelled at this point, so a rejection here would skip the toast and
  // hide the true result from the caller.
  await onCancelled?.()
  const description = tEscaped(texts.bookingRemoved, {
    title,
    startDate: dateFormatters.fullDateAndTime(start),
    endDate: dateFormatters.timeString(end),
  })
  emit('toast.showToast', { id: 'roomReservationCancelled', description, icon: { name: 'confirm' }, duration: 4000 })
  return true
}

/** Cancels a room booking after a confirmation. Call it once per cancel button. */
export function useRoomCancellation() {
  // The pending state belongs to one call of this composable, so buttons that shared a call would
  // all appear busy together.
  const { isPending, run } = usePendingAction()

  const openRemoveModal = (meeting: Meeting, room: { visname: string }) =>
    run(async () => {
      const isConfirmed = await openDialog('removeMeetingModal', { roomName: room.visname }, { closeWithPage: true })
      // Sent for both answers and before the request, so listeners learn the user's choice and not
      // whether the server accepted it.
      emit('removeMeetingModal.results', isConfirmed ? 'remove' : 'keep')
      if (!isConfirmed) return
      // `cancelRoomBooking` sends no analytics event itself, so direct calls to it are not tracked
      // here.
      trackCancellation(meeting)
      await cancelRoomBooking(meeting)
    })

  return { isPending, openRemoveModal }
}

const toLocation = ({ building, floor, room }: RoomReservation) => ({
  buildingId: building.id,
  buildingShortname: building.shortname,
  floorName: floor.name,
  id: room.id,
  visname: room.visname,
})

/** Navigates from a room booking to its edit page or to the map. Both also set the user's location to the room. */
export function useRoomBookingNavigation() {
  const openPlacePage = useOpenPlacePage()
  const { changeLocation, changeLocationAndShowOnMap } = useLocationNavigation()

  async function editBooking(booking: RoomReservation) {
    const params = { reservationId: booking.id, itemId: booking.room.id, floorId: booking.floor.id }
    // The location change is passed as a function because it has to wait until the page has
    // switched buildings, which would otherwise reset it.
    await openPlacePage('app.rooms.booking.edit', params, () => changeLocation(toLocation(booking)))
  }

  // The room is opened only if the map was reached. The error handler is the second argument of
  // `then`, so it covers a failed navigation but not an error thrown while emitting.
  const showOnMap = (booking: RoomReservation) =>
    changeLocationAndShowOnMap(toLocation(booking)).then(
      hasOpened => hasOpened && emit('auraloMap.openRoom', booking.room),
      () => showErrorToast(),
    )

  return { editBooking, showOnMap }
}
