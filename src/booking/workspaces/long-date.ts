import type { Day } from '../../base/records/common'
import { dateFormatters } from '../../base/time/date-formatters'

/** "January 15, 2026" in the device's language. */
export const formatLongDate = (day: Day) => dateFormatters.fullDate(Date.parse(day), 'UTC')
