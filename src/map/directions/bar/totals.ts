import { t } from '../../../base/translator'
import { texts } from '../texts'

/** Undefined unless the server sent both as numbers. */
export function formatTotals(metres: unknown, seconds: unknown) {
  if (typeof metres !== 'number' || typeof seconds !== 'number') return undefined
  return {
    distance:
      metres > 999
        ? t(texts.distanceKilometers, { distance: Math.round(metres / 100) / 10 })
        : t(texts.distanceMeters, { distance: metres }),
    time:
      seconds > 60 ? t(texts.timeMinutes, { time: Math.round(seconds / 60) }) : t(texts.timeSeconds, { time: seconds }),
  }
}
