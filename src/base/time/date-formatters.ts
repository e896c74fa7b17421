import type { Day, Ms } from '../records/common'

type Options = Intl.DateTimeFormatOptions

/** Date and time formatters for one language. They use the device's time zone unless another is given. */
export function createDateFormatters(language: string) {
  // Cached because creating a formatter is far slower than using one.
  const formatters = new Map<string, Intl.DateTimeFormat>()

  function format(date: Date | Ms, options: Options, timeZone?: string): string {
    if (Number.isNaN(Number(date))) return ''
    const key = JSON.stringify([timeZone, options])
    const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(language, { ...options, timeZone })
    formatters.set(key, formatter)
    return formatter.format(date)
  }
  const withOptions = (options: Options) => (date: Date | Ms, timeZone?: string) => format(date, options, timeZone)

  const fullDate: Options = { month: 'long', day: 'numeric', year: 'numeric' }
  const monthDate: Options = { month: 'short', day: 'numeric' }
  const time: Options = { hour: 'numeric', minute: '2-digit' }

  return {
    /** Some screens have a date pattern of their own in English, and use the standard one in other languages. */
    isEnglish: language.startsWith('en'),
    weekdayNameLong: withOptions({ weekday: 'long' }),
    weekdayNameShort: withOptions({ weekday: 'short' }),
    weekdayNameNarrow: withOptions({ weekday: 'narrow' }),
    monthName: withOptions({ month: 'long' }),
    monthNameShort: withOptions({ month: 'short' }),
    monthDateYear: withOptions({ ...monthDate, year: 'numeric' }),
    fullDate: (date: Date | Ms, timeZone?: string, options: Options = {}) =>
      format(date, { ...fullDate, ...options }, timeZone),
    /** "January 15, 2026" for a calendar day, which is the same in every time zone. */
    fullDay: (day: Day, options: Options = {}) => format(Date.parse(day), { ...fullDate, ...options }, 'UTC'),
    fullDateAndTime: withOptions({ ...fullDate, ...time }),
    monthDate: withOptions(monthDate),
    monthDateAndTime: withOptions({ ...monthDate, ...time }),
    numericDate: withOptions({ month: 'numeric', day: 'numeric', year: '2-digit' }),
    monthDateNumeric: withOptions({ month: 'numeric', day: 'numeric' }),
    timeString: withOptions(time),
    /** "9:00 AM - 5:00 PM". */
    timeRange: (start: Ms, end: Ms, timeZone?: string) =>
      `${format(start, time, timeZone)} - ${format(end, time, timeZone)}`,
    /** "02:30 PM" or "14:30". */
    paddedTime: withOptions({ ...time, hour: '2-digit' }),
    /** Only the hour, for axis labels: "9 AM", "9" with `stripAMPM`, "9 a" with `shortAMPM`. */
    hourString: (date: Date | Ms, stripAMPM = false, shortAMPM = false, timeZone?: string) => {
      let text = format(date, { hour: 'numeric' }, timeZone)
      if (stripAMPM) text = text.replace('AM', '').replace('PM', '').trim()
      else if (shortAMPM) text = text.replace('AM', 'a').replace('PM', 'p')
      return text.replace(/^0(?=\d)/, '')
    },
  }
}

export const dateFormatters = createDateFormatters(navigator.language)

/** The seven short weekday names, Monday first. */
export const weekdayNamesShort = ({ weekdayNameShort } = dateFormatters): string[] =>
  // 1 January 2024 was a Monday.
  Array.from({ length: 7 }, (_, day) => weekdayNameShort(Date.UTC(2024, 0, 1 + day), 'UTC'))
