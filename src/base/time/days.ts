import type { Day } from '../records/common'
import { DAY } from './time-zone'

// Calendar days are calculated in UTC, where every day has 24 hours.
export const toDay = (date: number): Day => new Date(date).toISOString().slice(0, 10)

export const addDays = (day: Day, days: number): Day => toDay(Date.parse(day) + days * DAY)

/** From 1 for Monday to 7 for Sunday. */
export const getWeekday = (day: Day): number => new Date(day).getUTCDay() || 7

/** All days from `first` through `last`. Empty if either is missing. */
export const daysBetween = (first: Day, last: Day): Day[] =>
  Array.from({ length: (Date.parse(last) - Date.parse(first)) / DAY + 1 }, (_, i) => addDays(first, i))

/** All days of the month that contains `day`, or of the month `months` later. */
export function daysOfMonth(day: Day, months = 0): Day[] {
  const date = new Date(day)
  const start = (later: number) => Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + months + later)
  return Array.from({ length: (start(1) - start(0)) / DAY }, (_, i) => toDay(start(0) + i * DAY))
}

/** The locale's first day of the week, from 1 for Monday to 7 for Sunday. */
export function firstWeekday(language = navigator.language): number {
  type WeekInfo = { firstDay: number }
  const locale = new Intl.Locale(language) as Intl.Locale & { getWeekInfo?: () => WeekInfo; weekInfo?: WeekInfo }
  const week = locale.getWeekInfo?.() ?? locale.weekInfo
  // Some browsers do not support week info yet.
  return week?.firstDay ?? (/^en(-US|-CA)?$/.test(language) ? 7 : 1)
}

/** The month of `day` as calendar rows. The first week is padded with nulls. */
export function weeksOfMonth(day: Day): (Day | null)[][] {
  const days = daysOfMonth(day)
  const gaps = (new Date(days[0]!).getUTCDay() - firstWeekday() + 7) % 7
  const cells = [...Array.from({ length: gaps }, () => null), ...days]
  return Array.from({ length: Math.ceil(cells.length / 7) }, (_, week) => cells.slice(7 * week, 7 * week + 7))
}
