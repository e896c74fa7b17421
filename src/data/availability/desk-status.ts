import { computed } from 'vue'
import type { Id } from '../../base/records/common'
import { sinceMidnight, splitIntoDailyWindows, type TimeRange } from '../../base/time/time-utils'
import { DAY, HOUR } from '../../base/time/time-zone'
import { atTimeOfDay, toDayText } from '../../base/time/zoned-time'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentBuilding } from '../place/current-building-store'
import { reservationForDesk } from '../reservations/user-reservations'
import { useSearch } from '../search/search-store'
import { useTime } from '../time-store'
import { isReservedByMeInRange } from './availability'
import { Desk } from './desk'
import { getDeskStatus } from './place-status'

/**
 * Today's desk booking hours in the building of a floor: the whole day if the building has none or is unknown. With
 * `range`, `isOutsideBookingHours` concerns those hours instead of the present moment.
 */
export function getDeskBookingHours(floorId: Id, range?: TimeRange): TimeRange & { isOutsideBookingHours: boolean } {
  const { findBuilding, findFloor } = useLocationData()
  const { deskReservationStart = '', deskReservationEnd = '' } =
    findBuilding(findFloor(floorId)?.buildingId ?? '') ?? {}
  const { tz } = useCurrentBuilding()
  const { now } = useTime()
  const today = toDayText(now, tz)
  const start = atTimeOfDay(today, sinceMidnight(deskReservationStart, 0), tz)
  const end = atTimeOfDay(today, sinceMidnight(deskReservationEnd, DAY - 1), tz)
  const isOutsideBookingHours = range
    ? !splitIntoDailyWindows(range, { start: deskReservationStart, end: deskReservationEnd }, tz).length
    : now < start || now > end
  return { start, end, isOutsideBookingHours }
}

/** The hours of the search filter, by default the next hour. */
function getSearchHours(): TimeRange {
  const { now } = useTime()
  return useSearch().chosenHours ?? { start: now, end: now + HOUR }
}

/** A sensor says nothing about hours that have not begun. */
const getOccupancyIn = ({ start }: TimeRange, { occupancy }: Desk) => (start <= useTime().now ? occupancy : 'disabled')

/** A desk that cannot be booked has only its sensor's status: its empty calendar does not make it available. */
export function getDeskStatusIn(hours: TimeRange, desk: Desk) {
  const status = desk.isBookable ? desk.getAvailabilityOfRangeDates(hours).status : undefined
  return getDeskStatus(status, getOccupancyIn(hours, desk))
}

export const getDeskStatusInSearchHours = (desk: Desk) => getDeskStatusIn(getSearchHours(), desk)

/** The state of one desk for the hours of the search filter, by default for the next hour. */
export function useDeskBookingStatus(getDesk: () => { floorId: Id; id: Id }) {
  /** Undefined until the desk's floor has loaded. */
  const desk = computed(() => Desk.find(getDesk().floorId, getDesk().id))

  return {
    desk,
    /** The user has a booking of this desk that is in progress. */
    isDeskBooked: computed(() => reservationForDesk(getDesk()) !== undefined),
    isDeskAlreadyBooked: computed(() => desk.value?.availability.status === 'busy'),
    occupancy: computed(() => desk.value && getOccupancyIn(getSearchHours(), desk.value)),
    isReservedByMe: computed(() => isReservedByMeInRange(desk.value?.events ?? [], getSearchHours())),
    prioritizedDeskAvailabilityStatus: computed(() => desk.value && getDeskStatusInSearchHours(desk.value)),
  }
}
