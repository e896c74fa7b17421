import type { Ms } from '../../src/base/records/common'
import { addDays, DAY, momentAt } from '../seed/days'

/** The maximum number of days in a range. The app never requests more. */
const MAX_DAYS = 40

/** A day on a building's calendar. */
export interface BuildingDay {
  /** Days since 1970-01-01. */
  number: number
  /** 0 is Monday. */
  weekday: number
  midnight: Ms
}

/** Cached, because time zone conversion is slow and the same days are requested repeatedly. */
const cache = new Map<string, BuildingDay>()

function buildingDay(timeZone: string, number: number): BuildingDay {
  const key = `${timeZone} ${number}`
  const day = cache.get(key) ?? {
    number,
    weekday: (number + 3) % 7,
    midnight: momentAt(timeZone, addDays('1970-01-01', number)),
  }
  cache.set(key, day)
  return day
}

/** The days that a time range overlaps. */
export function daysBetween(timeZone: string, from: Ms, to: Ms): BuildingDay[] {
  const days: BuildingDay[] = []
  // Starts a day early, because the local date may be behind the UTC date.
  const first = Math.floor(from / DAY) - 1
  for (let number = first; number < first + MAX_DAYS; number++) {
    const day = buildingDay(timeZone, number)
    if (day.midnight >= to) break
    if (day.midnight + DAY > from) days.push(day)
  }
  return days
}
