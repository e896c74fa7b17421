/*
 * Parses the content of the two transit card kinds and words the time until a departure.
 * `readTransit` also reshapes the stations into options, while `readLegacyTransit` returns the
 * parsed content as it is.
 */
import { fallback, looseObject, optional } from 'valibot'
import { id, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import { t } from '../../../base/translator'
import { numeric, recordOf, text } from '../../../kit/cards/card-content'
import { texts } from './texts'

const transitContent = recordOf({
  departures: listOf(looseObject({ destination: text, minutesUntil: numeric, imageUrl: text })),
  defaultStation: recordOf({ id: fallback(optional(id), undefined), name: text, displayName: text }),
  stations: listOf(looseObject({ id, name: text })),
})

/** `stationOptions` begins with the station whose departures are shown. */
export function readTransit(card: HomeCard) {
  const { departures, defaultStation, stations } = parseReply(transitContent, card.content)
  // Removes the default station from the others, since it is put in front and would otherwise
  // appear twice.
  const others = stations.filter(station => station.id !== defaultStation.id)
  // Tests for undefined and '' rather than for a falsy id, which would also drop a station with
  // the id 0.
  const stationOptions = [defaultStation, ...others].flatMap(({ id, name }) =>
    id === undefined || id === '' ? [] : [{ name, val: id }],
  )
  return { departures, defaultStation, stationOptions }
}

const cell = recordOf({ values: listOf(text), styleValues: text })
const legacyContent = recordOf({
  title: text,
  text,
  logoURL: text,
  entries: listOf(looseObject({ left: cell, center: cell, right: cell })),
  stations: listOf(looseObject({ codeName: id, displayName: text })),
  cardInput: recordOf({ customStation: fallback(optional(id), undefined) }),
  button: recordOf({ title: text, url: text }),
})

export const readLegacyTransit = (card: HomeCard) => parseReply(legacyContent, card.content)

export function formatDeparture(minutesUntil: number): string {
  // Must come first: NaN fails every comparison below and would end up in the text for hours.
  if (Number.isNaN(minutesUntil)) return ''
  if (minutesUntil === 0) return t(texts.departingNow)
  // Negative values also end here, so -3 reads '-3 mins'.
  if (minutesUntil < 60) return t(texts.departingLessThanHour, { mins: minutesUntil })
  // 125 minutes give 2 hours and a remainder of 5; 119 give 1 hour and 59, with the singular text.
  const hours = Math.floor(minutesUntil / 60)
  return t(hours === 1 ? texts.departingMoreThanHour : texts.departingMoreThanTwoHours, {
    hours,
    mins: minutesUntil % 60,
  })
}
