import type { PreferenceCurve, VoteKind } from '../../base/records/comfort'
import type { Ms } from '../../base/records/common'
import { DAY } from '../../base/time/time-zone'
import type { Bounds } from './learning-data'

/** The scale of plot and bars, in degrees Fahrenheit. */
export const LOWER_TEMP_BOUND = 55
export const UPPER_TEMP_BOUND = 90
const SPAN = UPPER_TEMP_BOUND - LOWER_TEMP_BOUND

/** How far up the scale a temperature lies; what leaves it counts as its end. */
export const toScale = (temperature: number) =>
  ((Math.min(Math.max(temperature, LOWER_TEMP_BOUND), UPPER_TEMP_BOUND) - LOWER_TEMP_BOUND) / SPAN) * 100

export const toDayShare = (time: Ms) => (time / DAY) * 100

/** In per cent of the plot, from the top left. */
type Point = readonly [x: number, y: number]

const toPoints = (samples: PreferenceCurve['low']) =>
  [...samples, [DAY, samples[0]![1]] as const].map(([time, temperature]): Point => [
    toDayShare(time),
    100 - toScale(temperature),
  ])

/** The outline of all temperatures between the two curves. */
export const bandOf = ({ low, high }: PreferenceCurve) =>
  [...toPoints(high), ...toPoints(low).reverse()].map(([x, y]) => `${x.toFixed(2)},${y.toFixed(2)}`).join(' ')

export interface RequestPoint {
  kind: VoteKind
  date: string
  x: number
  y: number
  /** The older, the paler. */
  opacity: number
}

const kinds: readonly VoteKind[] = ['none', 'toocold', 'toohot']

/** What people asked for, the newest on top. */
export const requestPoints = ({ requests }: PreferenceCurve): RequestPoint[] =>
  kinds
    .flatMap(kind =>
      (requests[kind] ?? []).flatMap((bucket, age, buckets) =>
        bucket.map(({ time, temp, date }) => ({
          kind,
          date,
          x: toDayShare(time),
          y: 100 - toScale(temp),
          opacity: 1 - age / buckets.length,
        })),
      ),
    )
    .sort((a, b) => a.opacity - b.opacity)

/** Between which temperatures the building keeps the zone while it is open. */
export function boundsOfDay({ low, high }: PreferenceCurve, dayStart: Ms, dayEnd: Ms): Bounds {
  const temperatures = (samples: PreferenceCurve['low']) => {
    const whileOpen = samples.filter(([time]) => time >= dayStart && time <= (dayEnd || DAY))
    return (whileOpen.length ? whileOpen : samples).map(([, temperature]) => temperature)
  }
  return { low: Math.min(...temperatures(low)), high: Math.max(...temperatures(high)) }
}
