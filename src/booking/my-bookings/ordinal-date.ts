import type { Ms } from '../../base/records/common'
import { dateFormatters } from '../../base/time/date-formatters'
import { ordinalSuffix } from '../../base/time/ordinal'

/** An English date in the device's time zone: "Mar 3rd, 2020", or "Mar 03rd, 2020" with two `dayDigits`. */
export function formatOrdinalDate(time: Ms, dayDigits = 1): string {
  const date = new Date(time)
  const day = String(date.getDate()).padStart(dayDigits, '0') + ordinalSuffix(date.getDate())
  return `${dateFormatters.monthNameShort(date)} ${day}, ${date.getFullYear()}`
}
