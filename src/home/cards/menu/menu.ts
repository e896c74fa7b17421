import { looseObject, type InferOutput } from 'valibot'
import { listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import type { Day, Ms } from '../../../base/records/common'
import { createDateFormatters } from '../../../base/time/date-formatters'
import { toInstant } from '../../../base/time/zoned-time'
import { numeric, recordOf, text, strictNumeric } from '../../../kit/cards/card-content'

const dish = looseObject({
  name: text,
  description: text,
  /** -1 if unknown. */
  calories: numeric,
  priceExternal: strictNumeric,
  priceInternal: strictNumeric,
  currencySymbol: text,
})
const restaurant = looseObject({
  name: text,
  url: text,
  menus: listOf(looseObject({ date: text, dishes: listOf(dish) })),
  maximumOccupancy: numeric,
  currentOccupancy: numeric,
  lastUpdated: text,
  /** One value per hour, starting at 1:00. */
  hourlyTrend: listOf(numeric),
})
const menuContent = recordOf({ restaurants: listOf(restaurant) })

export type Dish = InferOutput<typeof dish>
export type Restaurant = InferOutput<typeof restaurant>

export const readRestaurants = (card: HomeCard) => parseReply(menuContent, card.content).restaurants

/** A menu's date names a calendar day, so it is read and formatted in UTC. */
const toUtc = (date: string): Ms => toInstant(date, 'UTC')

export const sortedDates = (menus: readonly { date: string }[]) =>
  menus.map(({ date }) => date).sort((a, b) => toUtc(a) - toUtc(b))

/** Keeps the selected date if it has a menu. Otherwise picks today or the next date, or else the earliest. */
export function chooseDate(dates: readonly string[], selected: string | undefined, today: Day): string | undefined {
  if (selected && dates.includes(selected)) return selected
  return dates.find(date => toUtc(date) >= toUtc(today)) ?? dates[0]
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Formatters for the card's own dates, which follow the app's language instead of the device's. */
export function createMenuFormatters(locale: string) {
  const { weekdayNameLong, monthNameShort, timeString } = createDateFormatters(locale)
  return {
    /** "12/21 Monday", "21.12 Montag" or "21/12 lundi". */
    menuDate(source: string) {
      const date = new Date(toUtc(source))
      if (Number.isNaN(date.getTime())) return source
      const [day, month] = [date.getUTCDate(), date.getUTCMonth() + 1].map(twoDigits)
      const dayFirst = `${day}${locale === 'de-DE' ? '.' : '/'}${month}`
      return `${locale === 'en-US' ? `${month}/${day}` : dayFirst} ${weekdayNameLong(date, 'UTC')}`
    },
    /** "2:30 PM ∙ 20 Dec 2026" in the device's time zone. Empty if the time is missing or invalid. */
    lastUpdated(source: string) {
      const date = new Date(source)
      if (Number.isNaN(date.getTime())) return ''
      return `${timeString(date)} ∙ ${twoDigits(date.getDate())} ${monthNameShort(date)} ${date.getFullYear()}`
    },
  }
}

export const formatPrice = (price: number, currencySymbol: string) =>
  price && Number.isFinite(price) ? currencySymbol + price.toFixed(2) : ''

export interface ChartPoint {
  hour: number
  /** From 0 to 1, relative to the busiest hour shown. */
  share: number
  isActive: boolean
  /** Has a tick and a label on the axis. */
  isMarked: boolean
}

const FIRST_HOUR = 6
const LAST_HOUR = 17
const MARKED_HOURS = [8, 12, 16]

export function generateGraphConfig(hourlyTrend: readonly number[], currentHour: number): ChartPoint[] {
  const values = hourlyTrend.slice(FIRST_HOUR - 1, LAST_HOUR).map(value => Math.max(value || 0, 0))
  const largest = Math.max(...values)
  return values.map((value, index) => {
    const hour = FIRST_HOUR + index
    return {
      hour,
      share: value && value / largest,
      isActive: hour === currentHour,
      isMarked: MARKED_HOURS.includes(hour),
    }
  })
}
