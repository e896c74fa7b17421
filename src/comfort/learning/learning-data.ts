import { array, check, fallback, looseObject, nullish, number, optional, pipe, record, string, tuple } from 'valibot'
import { listOf, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { PreferenceCurve, TempPrefs } from '../../base/records/comfort'
import type { Id, Ms } from '../../base/records/common'
import { DAY } from '../../base/time/time-zone'

/** The server gives up after 55 s. */
const TIMEOUT = 60_000

const curve = pipe(
  array(tuple([number(), number()])),
  check(samples => samples.length > 0),
)
const preferences = fallback(
  optional(
    looseObject({
      low: curve,
      high: curve,
      defaults: listOf(tuple([number(), number()])),
      requests: nullish(
        record(string(), listOf(listOf(looseObject({ temp: number(), time: number(), date: string() })))),
        {},
      ),
    }),
  ),
  undefined,
)
const learningData = looseObject({ zone: preferences, user: preferences })

/** What the building has learned about an air zone, and about the user there. */
export async function fetchLearningData(buildingShortname: string, zoneId: Id): Promise<TempPrefs> {
  const zone = `id:${encodeURIComponent(zoneId)}`
  const path = `/building/${encodeURIComponent(buildingShortname)}/temp_prefs/${zone}/?user=1`
  return parseReply<TempPrefs>(learningData, await request('host', 'GET', path, { timeout: TIMEOUT }))
}

/** Degrees Fahrenheit. */
export interface Bounds {
  low: number
  high: number
}

const sampleAt = (samples: PreferenceCurve['low'], time: Ms) =>
  samples[Math.min(Math.floor((time / DAY) * samples.length), samples.length - 1)]![1]

/** The preferred range at a time of day; none while nothing has been learned for it. */
export function calculateBounds(preferences: PreferenceCurve | undefined, time: Ms): Bounds | null {
  if (!preferences || preferences.defaults.some(([start, end]) => time >= start && time <= end)) return null
  return { low: sampleAt(preferences.low, time), high: sampleAt(preferences.high, time) }
}

/** Nothing has been learned at all. */
export function isAllDefault({ low, defaults }: PreferenceCurve): boolean {
  const [only, another] = defaults
  return only !== undefined && !another && only[0] <= low[0]![0] && only[1] >= low.at(-1)![0]
}
