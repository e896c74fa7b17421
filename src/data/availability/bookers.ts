import type { Booking } from '../../base/records/bookings'
import type { Ms } from '../../base/records/common'
import { HOUR } from '../../base/time/time-zone'
import { useBuildingTime } from '../place/building-time'
import { useCurrentBuilding } from '../place/current-building-store'
import { useTime } from '../time-store'
import { useUserInfo } from '../user/user-info-store'

/** Returns a predicate for bookings that start on the same building day as `date`, by default today. */
export function onSameBuildingDay(date: Ms = useTime().now) {
  const { getStartOfDay, getEndOfDay } = useBuildingTime()
  const [start, end] = [getStartOfDay(date), getEndOfDay(date)]
  return (event: Pick<Booking, 'start'>) => start <= event.start && event.start <= end
}

/** The booking that holds the desk at `date`, or now. In daily booking mode, any booking on that day matches. */
export function findCurrentDeskReservation<T extends Booking>(events: readonly T[], date?: Ms): T | undefined {
  if (useCurrentBuilding().data.deskReservationIncrement === 'daily') return events.find(onSameBuildingDay(date))
  const { now } = useTime()
  return events.find(({ start, end }) =>
    date === undefined ? start < now && now < end : start <= date && date <= start + HOUR,
  )
}

/** A booker's name is shown only for the user's own bookings and for people who share their workspace. */
export const isBookerVisible = ({ reservedByCurrentUser, userWorkspaceShared }: Booking): boolean =>
  reservedByCurrentUser || userWorkspaceShared

export interface Booker {
  fullname: string
  hidden: boolean
}

/** Everyone but the user with a booking that starts on the building day of `date`, by default today. */
export function getOtherBookers(events: readonly Booking[], date?: Ms): Booker[] {
  const { firstName, lastName } = useUserInfo()
  return events
    .filter(onSameBuildingDay(date))
    .filter(({ bookedBy }) => bookedBy !== `${firstName} ${lastName}`)
    .map(event => ({ fullname: event.bookedBy, hidden: !isBookerVisible(event) }))
}
