import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { isDateToday } from '../../../base/time/zoned-time'

const { monthDate, timeString } = dateFormatters

/** "Jan 15 - 8:00 AM", or only the time if it is today. */
export const formatCheckInOpening = (opening: Ms, now: Ms, tz: string) =>
  isDateToday(opening, now, tz) ? timeString(opening, tz) : `${monthDate(opening, tz)} - ${timeString(opening, tz)}`
