/*
 * Shortens names and times for display. The anonymous name is translated instead of shortened, and
 * a name of one word stays whole, as the pattern needs a space before the last word.
 */
import type { Ms } from '../../base/records/common'
import { dateFormatters } from '../../base/time/date-formatters'
import { isLocalToday, isLocalYesterday } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import { texts } from './texts'

/** "Ada King Lovelace" gives "Ada King L." */
export const shortName = (fullName: string) =>
  fullName === texts.anonymous ? t(fullName) : fullName.replace(/\s(\S)\S*\s*$/u, ' $1.')

export function timeOrYesterday(time: Ms): string {
  if (isLocalToday(time)) return dateFormatters.timeString(time)
  return isLocalYesterday(time) ? t(texts.yesterday) : dateFormatters.numericDate(time)
}
