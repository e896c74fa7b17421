import type { Booking } from '../../base/records/bookings'
import type { Ms } from '../../base/records/common'
import { HOUR } from '../../base/time/time-zone'
import { useBuildingTime } from '../place/building-time'
import { useCurrentBuilding } from '../place/current-building-store'
import { useTime } from '../time-store'

/** Tells of bookings whether they begin on the building's day of that moment, by default today. */
export function onSameBuildingDay(date: Ms = useTime().now) {
  const { getStartOfDay, getEndOfDay } = useBuildingTime()
  const [start, end] = [getStartOfDay(date), getEndOfDay(date)]
  return (event: Pick<Booking, 'start'>) => start <= event.start && event.start <= end
}

/** The booking that names who has the desk, then or now: it stands for the whole day where desks are booked by the day. */
export function findCurrentDeskReservation<T extends Booking>(events: readonly T[], date?: Ms): T | undefined {
  if (useCurrentBuilding().data.deskReservationIncrement === 'daily') return events.find(onSameBuildingDay(date))
  const { now } = useTime()
  return events.find(({ start, end }) =>
    date === undefined ? start < now && now < end : start <= date && date <= start + HOUR,
  )
}

/** Others may read the name only of people who share where they sit. */
export const isBookerVisible = ({ reservedByCurrentUser, userWorkspaceShared }: Booking): boolean =>
  reservedByCurrentUser || userWorkspaceShared
