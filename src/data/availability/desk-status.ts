import { computed } from 'vue'
import type { Id, Sec } from '../../base/records/common'
import { sinceMidnight, type TimeRange } from '../../base/time/time-utils'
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

/** Today's desk booking hours in the building of a floor: the whole day if the building has none or is unknown. */
export function getDeskBookingHours(floorId: Id): TimeRange & { isOutsideBookingHours: boolean } {
  const { findBuilding, findFloor } = useLocationData()
  const building = findBuilding(findFloor(floorId)?.buildingId ?? '')
  const { tz } = useCurrentBuilding()
  const { now } = useTime()
  const today = toDayText(now, tz)
  const start = atTimeOfDay(today, sinceMidnight(building?.deskReservationStart ?? '', 0), tz)
  const end = atTimeOfDay(today, sinceMidnight(building?.deskReservationEnd ?? '', DAY - 1), tz)
  return { start, end, isOutsideBookingHours: now < start || now > end }
}

/** A sensor says nothing about a time that has not come yet. */
const isOccupancyEnabledForDate = (time?: Sec | null) => !time || time * 1000 <= useTime().now

/** The hours of the search filter, by default the next hour. */
function getSearchHours(): TimeRange {
  const { now } = useTime()
  return useSearch().chosenHours ?? { start: now, end: now + HOUR }
}

/** A desk that cannot be booked has only its sensor's status: its empty calendar does not make it available. */
export function getDeskStatusInSearchHours(desk: Desk) {
  const status = desk.isBookable ? desk.getAvailabilityOfRangeDates(getSearchHours()).status : undefined
  return isOccupancyEnabledForDate(useSearch().subfilters.startTime) ? getDeskStatus(status, desk.occupancy) : status
}

/** The state of one desk for the hours of the search filter, by default for the next hour. */
export function useDeskBookingStatus(getDesk: () => { floorId: Id; id: Id }) {
  /** Undefined until the desk's floor has loaded. */
  const desk = computed(() => Desk.find(getDesk().floorId, getDesk().id))

  return {
    desk,
    /** The user has a booking of this desk that is in progress. */
    isDeskBooked: computed(() => reservationForDesk(getDesk()) !== undefined),
    isDeskAlreadyBooked: computed(() => desk.value?.availability.status === 'busy'),
    isDeskOutsideBookingHours: computed(() => getDeskBookingHours(getDesk().floorId).isOutsideBookingHours),
    isReservedByMe: computed(() => isReservedByMeInRange(desk.value?.events ?? [], getSearchHours())),
    prioritizedDeskAvailabilityStatus: computed(() => desk.value && getDeskStatusInSearchHours(desk.value)),
  }
}
