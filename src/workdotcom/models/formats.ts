import type { Day, Ms } from '../../base/records/common'
import { createDateFormatters } from '../../base/time/date-formatters'
import { ordinalSuffix } from '../../base/time/ordinal'
import { toWallClock } from '../../base/time/time-zone'

/** Builds the English text from the numbers of a date and the names that the browser supplies. */
type Pattern = (date: Date) => string

/**
 * The date and time formats of the Work.com pages. English has fixed patterns; other languages show the same parts in
 * their own order. A missing day or time gives an empty text.
 */
export function createFormats(language: string) {
  const local = createDateFormatters(language)
  const isEnglish = /^en\b/i.test(language)

  function format(wallClock: Ms, english: Pattern, options: Intl.DateTimeFormatOptions) {
    if (Number.isNaN(wallClock)) return ''
    const unset = { year: undefined, month: undefined, day: undefined }
    return isEnglish ? english(new Date(wallClock)) : local.fullDate(wallClock, 'UTC', { ...unset, ...options })
  }
  const dayFormat = (english: Pattern, options: Intl.DateTimeFormatOptions) => (day: Day) =>
    format(Date.parse(day), english, options)
  const timeFormat = (english: Pattern) => (instant: Ms, timeZone: string) =>
    format(Number.isNaN(instant) ? NaN : toWallClock(instant, timeZone), english, {
      hour: 'numeric',
      minute: '2-digit',
    })

  const twoDigits = (value: number) => String(value).padStart(2, '0')
  const weekday: Pattern = date => local.weekdayNameLong(date, 'UTC')
  const ordinal: Pattern = date => date.getUTCDate() + ordinalSuffix(date.getUTCDate())
  const monthDay: Pattern = date => `${local.monthName(date, 'UTC')} ${ordinal(date)}`
  const hour: Pattern = date => String(date.getUTCHours() % 12 || 12)
  const clock: Pattern = date => `${hour(date)}:${twoDigits(date.getUTCMinutes())}`
  const period: Pattern = date => (date.getUTCHours() < 12 ? 'am' : 'pm')
  const numericDay = { weekday: 'long', month: 'numeric', day: 'numeric' } as const

  return {
    /** "Monday, 1/05" */
    shiftDay: dayFormat(
      date => `${weekday(date)}, ${date.getUTCMonth() + 1}/${twoDigits(date.getUTCDate())}`,
      numericDay,
    ),
    /** "Monday 1/5" */
    passDay: dayFormat(date => `${weekday(date)} ${date.getUTCMonth() + 1}/${date.getUTCDate()}`, numericDay),
    /** "Jan 5th" */
    shortDay: dayFormat(date => `${local.monthNameShort(date, 'UTC')} ${ordinal(date)}`, {
      month: 'short',
      day: 'numeric',
    }),
    /** "January 5th" */
    longDay: dayFormat(monthDay, { month: 'long', day: 'numeric' }),
    /** "Monday, January 5th" */
    dueDay: dayFormat(date => `${weekday(date)}, ${monthDay(date)}`, {
      weekday: 'long',
      month: 'long',
      day: 'numeric',
    }),
    /** "9:00 AM" */
    shiftTime: timeFormat(date => `${clock(date)} ${period(date).toUpperCase()}`),
    /** "9:00 am" */
    passTime: timeFormat(date => `${clock(date)} ${period(date)}`),
    /** "9:00am" */
    optionTime: timeFormat(date => clock(date) + period(date)),
    /** "9am" or "9:30am" */
    shortTime: timeFormat(date => (date.getUTCMinutes() ? clock(date) : hour(date)) + period(date)),
  }
}

export const formats = createFormats(navigator.language)
