import type { PreferenceCurve, VoteKind } from '../../base/records/comfort'
import type { Ms } from '../../base/records/common'
import { DAY } from '../../base/time/time-zone'
import type { Bounds } from './learning-data'

/** The scale of plot and bars, in degrees Fahrenheit. */
export const LOWER_TEMP_BOUND = 55
export const UPPER_TEMP_BOUND = 90
const SPAN = UPPER_TEMP_BOUND - LOWER_TEMP_BOUND

/** A temperature's position on the scale, in percent, clamped to 0–100. */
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

/** The SVG polygon points of the area between the low and the high curve. */
export const bandOf = ({ low, high }: PreferenceCurve) =>
  [...toPoints(high), ...toPoints(low).reverse()].map(([x, y]) => `${x.toFixed(2)},${y.toFixed(2)}`).join(' ')

export interface RequestPoint {
  kind: VoteKind
  date: string
  x: number
  y: number
  /** Older requests are paler. */
  opacity: number
}

const kinds: readonly VoteKind[] = ['none', 'toocold', 'toohot']

/** The plot points of past votes, sorted so that the newest are drawn on top. */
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

/** The lowest and highest temperature that the building allows in the zone during opening hours. */
export function boundsOfDay({ low, high }: PreferenceCurve, dayStart: Ms, dayEnd: Ms): Bounds {
  const temperatures = (samples: PreferenceCurve['low']) => {
    const whileOpen = samples.filter(([time]) => time >= dayStart && time <= (dayEnd || DAY))
    return (whileOpen.length ? whileOpen : samples).map(([, temperature]) => temperature)
  }
  return { low: Math.min(...temperatures(low)), high: Math.max(...temperatures(high)) }
}
