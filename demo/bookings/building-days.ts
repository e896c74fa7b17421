import type { Ms } from '../../src/base/records/common'
import { addDays, DAY, momentAt } from '../seed/days'

/** Nobody looks further ahead. */
const LONGEST = 40

/** A day on a building's calendar. */
export interface BuildingDay {
  /** Counted from 1970. */
  number: number
  /** 0 is Monday. */
  weekday: number
  midnight: Ms
}

/** Time zones are slow to work out, and the same days are asked for all the time. */
const known = new Map<string, BuildingDay>()

function buildingDay(timeZone: string, number: number): BuildingDay {
  const key = `${timeZone} ${number}`
  const day = known.get(key) ?? {
    number,
    weekday: (number + 3) % 7,
    midnight: momentAt(timeZone, addDays('1970-01-01', number)),
  }
  known.set(key, day)
  return day
}

/** The days that a stretch of time touches. */
export function daysBetween(timeZone: string, from: Ms, to: Ms): BuildingDay[] {
  const days: BuildingDay[] = []
  // Somewhere it is still yesterday.
  const first = Math.floor(from / DAY) - 1
  for (let number = first; number < first + LONGEST; number++) {
    const day = buildingDay(timeZone, number)
    if (day.midnight >= to) break
    if (day.midnight + DAY > from) days.push(day)
  }
  return days
}
