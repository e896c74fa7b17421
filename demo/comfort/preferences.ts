/*
 * Turns votes into the preference curves of a zone and of one user. Both come from the same band
 * formula, shifted by a seeded taste: up to 0.6 degrees either way for the zone, up to 1 for the
 * user, whose band is also narrower. Past votes are placed just outside or inside the band, so the
 * points agree with the drawn curve.
 */
import type { PreferenceCurve, TempPrefs, VoteKind } from '../../src/base/records/comfort'
import type { Hms, Id, Ms } from '../../src/base/records/common'
import type { BuildingRecord } from '../../src/base/records/places'
import { seededRandom } from '../seed/seeded-random'
import { DAY, HOUR, MINUTE, timeOfDay } from '../seed/days'
import type { Vote } from './air'

const QUARTERS = Array.from({ length: 96 }, (_, i) => i * 15 * MINUTE)
/**
 * Hours outside this span are reported as defaults: midnight to 6:00 and 21:00 to midnight.
 */
const LEARNT = { from: 6 * HOUR, to: 21 * HOUR }
const WEEK = 7 * DAY

const tenths = (value: number) => Math.round(value * 10) / 10
/** Smoothstep: rises from 0 at `from` to 1 at `to`. */
const rise = (time: Ms, from: Ms, to: Ms) => {
  // Clamping keeps times outside the interval at exactly 0 or 1. `to` must be later than `from`.
  const share = Math.min(Math.max((time - from) / (to - from), 0), 1)
  return share * share * (3 - 2 * share)
}

/** The preferred temperature range at a time of day: warmer in the morning, cooler after lunch, wide at night. */
function bandAt(time: Ms, taste: number, tolerance: number): [low: number, high: number] {
  // Is 0 until 5:30, 1 from 8:00 to 18:00, and 0 again from 21:00.
  const atWork = rise(time, 5.5 * HOUR, 8 * HOUR) - rise(time, 18 * HOUR, 21 * HOUR)
  // The cosine peaks at 8:30 and is lowest at 15:30. With taste 0 and tolerance 2.4, 8:30 gives a
  // middle of 72.9 and a range of 70.5 to 75.3, while night gives 64.2 to 79.
  const middle = 71.6 + taste + 1.3 * Math.cos(((time / HOUR - 8.5) / 7) * Math.PI) * atWork
  const reach = tolerance + 5 * (1 - atWork)
  return [tenths(middle - reach), tenths(middle + reach)]
}

function curve(votes: readonly Vote[], now: Ms, timeZone: string, taste: number, tolerance: number): PreferenceCurve {
  const date = new Intl.DateTimeFormat('en-US', { month: 'short', day: 'numeric', timeZone })
  // Groups votes by age in whole weeks, 0 being the last seven days. Votes three weeks old or
  // more, or later than `now`, match no group.
  const requests = (kind: VoteKind) =>
    [0, 1, 2].map(age =>
      votes
        .filter(vote => vote.kind === kind && Math.floor((now - vote.at) / WEEK) === age)
        .map(({ at }) => {
          const time = timeOfDay(timeZone, at)
          const [low, high] = bandAt(time, taste, tolerance)
          // Seeding with the vote's time keeps its point in place across requests. The offset is
          // 0.4 to 2 degrees: at 1.2 in a band of 70.5 to 75.3, toohot gives 76.5, toocold 69.3
          // and none 73.2.
          const off = 0.4 + 1.6 * seededRandom(at)
          const temp = { toohot: high + off, toocold: low - off, none: (low + high) / 2 + off / 4 }[kind]
          return { temp: tenths(temp), time, date: date.format(at) }
        }),
    )
  return {
    low: QUARTERS.map(time => [time, bandAt(time, taste, tolerance)[0]]),
    high: QUARTERS.map(time => [time, bandAt(time, taste, tolerance)[1]]),
    defaults: [
      [0, LEARNT.from],
      [LEARNT.to, DAY],
    ],
    requests: { toohot: requests('toohot'), toocold: requests('toocold'), none: requests('none') },
  }
}

/** Builds the learned temperature preferences of a zone and of one user. */
export function toTempPrefs(
  { tz, dayStart, dayEnd }: Pick<BuildingRecord, 'tz' | 'dayStart' | 'dayEnd'>,
  zoneId: Id,
  votes: readonly Vote[],
  name: string,
  now: Ms,
): TempPrefs {
  // Reading the time as UTC on the epoch day makes the result milliseconds since midnight:
  // 08:00:00 becomes 28,800,000.
  const sinceMidnight = (time: Hms) => Date.parse(`1970-01-01T${time}Z`)
  const own = votes.filter(({ by }) => by === name)
  return {
    zone: curve(votes, now, tz, 1.2 * seededRandom(zoneId) - 0.6, 2.4),
    user: curve(own, now, tz, 2 * seededRandom(name) - 1, 1.5),
    bldg_day_start: sinceMidnight(dayStart),
    bldg_day_end: sinceMidnight(dayEnd),
    bldg_time: timeOfDay(tz, now),
  }
}
