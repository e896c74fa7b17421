/*
 * Turns a distance and a duration into translated texts, each in a unit chosen by size.
 */
import { t } from '../../../base/translator'
import { texts } from '../texts'

/** Returns undefined unless both the distance and the duration are numbers. */
export function formatTotals(metres: unknown, seconds: unknown) {
  if (typeof metres !== 'number' || typeof seconds !== 'number') return undefined
  // 1050 metres give 10.5, rounded to 11, so 1.1 kilometres; exactly 60 seconds stay seconds.
  return {
    distance:
      metres > 999
        ? t(texts.distanceKilometers, { distance: Math.round(metres / 100) / 10 })
        : t(texts.distanceMeters, { distance: metres }),
    time:
      seconds > 60 ? t(texts.timeMinutes, { time: Math.round(seconds / 60) }) : t(texts.timeSeconds, { time: seconds }),
  }
}
