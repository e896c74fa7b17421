/*
 * Combines the stores into what a page for one desk shows and does. Live data flows into `desk`
 * and `booking`, from which `schedule` and `delegate` are derived, while the lists of bookings are
 * narrowed to this desk. `actions` is set up before them because its pending flag decides when
 * they freeze. Desk and reservation ids are compared as text here, so 7 and '7' match.
 */
import { computed } from 'vue'
import type { Id } from '../../../base/records/common'
import { roundToMinutes } from '../../../base/time/time-utils'
import { Desk } from '../../../data/availability/desk'
import { useDesks } from '../../../data/desks-and-rooms/desks-store'
import { acquireDesk } from '../../../data/desks-and-rooms/floor-subscriptions'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import type { BookingDelegate } from '../../../data/reservations/channels'
import { useTime } from '../../../data/time-store'
import { useReservationsState, type LoadState } from '../../form/load-state'
import { usePlace } from '../../form/place/use-place'
import { useFrozenWhile } from '../../form/use-frozen-while'
import type { DeskBooking } from '../../my-bookings/desks/desk-booking'
import { useDeskBookings } from '../../my-bookings/desks/use-desk-bookings'
import type { DeskSchedule } from '../rules/desk-schedule'
import { useDeskActions } from '../use-desk-actions'

/**
 * Without `bookingId` there is no booking to edit: `booking` and `delegate` are undefined, and
 * `schedule` keeps all of the desk's events.
 */
interface DeskAddress {
  floorId: Id
  itemId: Id
  bookingId?: Id | undefined
}

/**
 * The data and actions of the desk pages. The desk, the booking and the current time are frozen while a request is in
 * flight, because the live data may show the change before the response arrives.
 */
export function useDeskPage({ floorId, itemId, bookingId }: DeskAddress) {
  const building = useCurrentBuilding()
  const time = useTime()
  const bookings = useDeskBookings()
  const reservations = useReservationsState()
  const place = usePlace({ floorId, lists: useDesks(), listKey: itemId, acquire: () => acquireDesk(floorId, itemId) })
  // `desk` is declared further down, so its name is read inside a function. Reading it directly
  // here would throw.
  const actions = useDeskActions(() => ({ deskId: itemId, deskName: desk.value?.visname ?? '' }))
  const isOfThisDesk = ({ deskId }: DeskBooking) => String(deskId) === itemId

  /** The live desk. Bookings that the user made for a coworker get `reservedByCurrentUser: false`. */
  const desk = useFrozenWhile(actions.isPending, () => {
    const live = Desk.find(itemId, itemId)
    if (!live) return undefined
    const { id, visname, description, image, neighborhood } = live
    const delegated = new Set(bookings.delegateBookings.value.map(({ reservationId }) => String(reservationId)))
    const events = live.events.map(event =>
      delegated.has(String(event.reservationId))
        ? { ...event, reservedByCurrentUser: false, userWorkspaceShared: true }
        : event,
    )
    return { id, visname, description, image, neighborhood, floorId, events }
  })

  // A found booking of another desk gives undefined, the same as no booking at all.
  const booking = useFrozenWhile(actions.isPending, () => {
    const found = bookingId ? bookings.findBooking(bookingId) : undefined
    return found && isOfThisDesk(found) ? found : undefined
  })

  // Three nulls stand for the user's own booking, undefined for no booking.
  const delegate = computed<BookingDelegate | undefined>(() => {
    if (!booking.value) return undefined
    const { organizedFor, organizer, organizerName } = booking.value
    return bookings.isOwn(booking.value)
      ? { organizedFor: null, organizer: null, organizerName: null }
      : { organizedFor, organizer, organizerName }
  })

  // Seconds are cut off: 10:07:42 gives a `now` of 10:07:00. Without a desk, `events` is empty
  // like that of a free desk, and only `state` tells the two apart.
  const schedule = useFrozenWhile<DeskSchedule>(actions.isPending, () => ({
    now: roundToMinutes(1, time.now, Math.floor),
    tz: building.tz,
    hours: { start: building.data.deskReservationStart, end: building.data.deskReservationEnd },
    isHourly: building.data.deskReservationIncrement !== 'daily',
    events: desk.value?.events.filter(({ reservationId }) => String(reservationId) !== bookingId) ?? [],
    edited: booking.value,
  }))

  // The place's state comes first. A place that is ready but lacks this desk counts as failed.
  const state = computed<LoadState>(() => {
    if (place.state.value !== 'ready') return place.state.value
    return desk.value ? reservations.state.value : 'failed'
  })

  return {
    state,
    // If both have failed, the first call retries the reservations only.
    retry: () => (reservations.state.value === 'failed' ? reservations.retry() : place.retry()),
    desk,
    schedule,
    /** The booking whose id is in the URL, and the person it is for. */
    booking,
    delegate,
    existingBookings: computed(() => bookings.ownBookings.value.filter(isOfThisDesk)),
    delegateBookings: computed(() => bookings.delegateBookings.value.filter(isOfThisDesk)),
    pending: actions.pendingButton,
    submit: actions.submit,
    cancel: () => booking.value && actions.cancel(booking.value.reservationId, delegate.value),
  }
}
