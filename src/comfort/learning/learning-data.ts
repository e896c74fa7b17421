import {
  array,
  check,
  fallback,
  looseObject,
  minLength,
  nullish,
  number,
  optional,
  pipe,
  record,
  string,
} from 'valibot'
import { listOf, parsePartialReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { PreferenceCurve, TempPrefs } from '../../base/records/comfort'
import type { Id, Ms } from '../../base/records/common'
import { DAY } from '../../base/time/time-zone'

/** The server gives up after 55 s. */
const TIMEOUT = 60_000

const pair = pipe(array(number()), minLength(2))
const curve = pipe(
  array(pair),
  check(samples => samples.length > 0),
)
const preferences = fallback(
  optional(
    looseObject({
      low: curve,
      high: curve,
      defaults: listOf(pair),
      requests: nullish(
        record(string(), listOf(listOf(looseObject({ temp: number(), time: number(), date: fallback(string(), '') })))),
        {},
      ),
    }),
  ),
  undefined,
)
const learningData = looseObject({ zone: preferences, user: preferences })

/** Fetches the learned temperature preferences of an air zone, and those of the user in that zone. */
export async function fetchLearningData(buildingShortname: string, zoneId: Id): Promise<TempPrefs> {
  const zone = `id:${encodeURIComponent(zoneId)}`
  const path = `/building/${encodeURIComponent(buildingShortname)}/temp_prefs/${zone}/?user=1`
  return parsePartialReply<TempPrefs>(learningData, await request('host', 'GET', path, { timeout: TIMEOUT }))
}

/** Degrees Fahrenheit. */
export interface Bounds {
  low: number
  high: number
}

const sampleAt = (samples: PreferenceCurve['low'], time: Ms) =>
  samples[Math.min(Math.floor((time / DAY) * samples.length), samples.length - 1)]![1]

/** The preferred range at a time of day, or null if nothing has been learned for that time. */
export function calculateBounds(preferences: PreferenceCurve | undefined, time: Ms): Bounds | null {
  if (!preferences || preferences.defaults.some(([start, end]) => time >= start && time <= end)) return null
  return { low: sampleAt(preferences.low, time), high: sampleAt(preferences.high, time) }
}

/** Whether the default range covers the whole day, which means that nothing has been learned yet. */
export function isAllDefault({ low, defaults }: PreferenceCurve): boolean {
  const [only, another] = defaults
  return only !== undefined && !another && only[0] <= low[0]![0] && only[1] >= low.at(-1)![0]
}
