import { computed } from 'vue'
import type { Day, Ms } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import { addDays, daysBetween, getWeekday } from '../../base/time/days'
import * as at from '../../base/time/zoned-time'
import type { Moment } from '../../base/time/zoned-time'
import { useTime } from '../time-store'
import { useCurrentBuilding } from './current-building-store'

export type DeskRules = Pick<
  BuildingRecord,
  'tz' | 'nonWorkingDays' | 'deskReservationStart' | 'deskReservationEnd' | 'deskAdvanceBookingPeriod'
>

/** Whether the desk form offers any day. A building that takes bookings only for today takes them on every day. */
export function hasDeskDay(rules: DeskRules, now: Ms): boolean {
  const { tz, nonWorkingDays, deskReservationEnd, deskAdvanceBookingPeriod: daysAhead } = rules
  const today = at.toDayText(now, tz)
  const isDayOff = (day: Day) => daysAhead > 0 && nonWorkingDays.includes(getWeekday(day))
  return daysBetween(today, addDays(today, daysAhead)).some(
    day => !isDayOff(day) && !at.isOutsideBookingHours(day, now, tz, deskReservationEnd),
  )
}

/** Date helpers in the building's time zone, which may differ from the device's. Days are strings like "2026-12-21". */
export function useBuildingTime() {
  const time = useTime()
  const building = useCurrentBuilding()
  const isDateToday = (date: Moment) => at.isDateToday(date, time.now, building.tz)
  const today = computed<Day>(() => at.toDayText(time.now, building.tz))

  return {
    today,
    buildingNow: computed(() => at.toBuildingTime(time.now, building.tz)),
    isDateToday,
    toBuildingTime: (date: Moment) => at.toBuildingTime(date, building.tz),
    getStartOfDay: (date: Moment): Ms => at.getStartOfDay(date, building.tz),
    getEndOfDay: (date: Moment): Ms => at.getEndOfDay(date, building.tz),
    getFormattedTime: (date: Moment) => at.getFormattedTime(date, building.tz),
    isOutsideBookingHours: (day: string, closingTime = building.data.deskReservationEnd) =>
      at.isOutsideBookingHours(day, time.now, building.tz, closingTime),
    hasDeskDay: () => hasDeskDay({ ...building.data, tz: building.tz }, time.now),

    /** The non-working days, on which nothing can be booked, from today to `days` days ahead. */
    getDisabledDates: (days: number): Day[] => {
      return Array.from({ length: days + 1 }, (_, ahead) => addDays(today.value, ahead)).filter(day =>
        building.data.nonWorkingDays.includes(getWeekday(day)),
      )
    },
  }
}
