import { useCurrentBuilding } from '../place/current-building-store'
import type { Room } from './room'
import { vacancyMessage, type VacancyMessage } from './vacancy'

/**
 * The room's vacancy message, or null without both a calendar and a sensor. Not a member of `Room`, which is part of the
 * first screen. Pass `occupancy` to override the sensor, as for another day.
 */
export function getRoomVacancy(room: Room, occupancy = room.occupancy): VacancyMessage | null {
  if (!room.hasCalendarFeed && !room.location?.occupancyEnabled) return null
  return vacancyMessage('room', room.availability, occupancy, { timeZone: useCurrentBuilding().tz })
}
