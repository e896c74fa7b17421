import type { Ms } from '../records/common'

type Options = Intl.DateTimeFormatOptions

/** Texts of dates and times in one language, by the device's clock unless a time zone is given. */
export function createDateFormatters(language: string) {
  // A formatter takes far longer to make than to use.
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
    /** Monday first. */
    weekdayNamesShort: () =>
      [1, 2, 3, 4, 5, 6, 7].map(day => format(Date.UTC(2024, 0, day), { weekday: 'short' }, 'UTC')),
    weekdayNameLong: withOptions({ weekday: 'long' }),
    weekdayNameShort: withOptions({ weekday: 'short' }),
    weekdayNameNarrow: withOptions({ weekday: 'narrow' }),
    monthName: withOptions({ month: 'long' }),
    monthNameShort: withOptions({ month: 'short' }),
    monthDateYear: withOptions({ ...monthDate, year: 'numeric' }),
    fullDate: (date: Date | Ms, timeZone?: string, options: Options = {}) =>
      format(date, { ...fullDate, ...options }, timeZone),
    fullDateAndTime: withOptions({ ...fullDate, ...time }),
    monthDate: withOptions(monthDate),
    monthDateAndTime: withOptions({ ...monthDate, ...time }),
    numericDate: withOptions({ month: 'numeric', day: 'numeric', year: '2-digit' }),
    monthDateNumeric: withOptions({ month: 'numeric', day: 'numeric' }),
    timeString: withOptions(time),
    /** The hour alone, for scales: "9 AM", "9" without its day half, "9 a" with a short one. */
    hourString: (date: Date | Ms, stripAMPM = false, shortAMPM = false, timeZone?: string) => {
      let text = format(date, { hour: 'numeric' }, timeZone)
      if (stripAMPM) text = text.replace('AM', '').replace('PM', '').trim()
      else if (shortAMPM) text = text.replace('AM', 'a').replace('PM', 'p')
      return text.replace(/^0(?=\d)/, '')
    },
  }
}

export const dateFormatters = createDateFormatters(navigator.language)
