import type { Component } from 'vue'

export type Point = readonly [x: number, y: number]

const easings = {
  linear: (part: number) => part,
  easeOutQuad: (part: number) => 1 - (1 - part) ** 2,
  easeOutCubic: (part: number) => 1 - (1 - part) ** 3,
  easeInOutQuad: (part: number) => (part < 0.5 ? 2 * part ** 2 : 1 - 2 * (1 - part) ** 2),
}

/** An animated number. Times are in ms. The value is `from` before the first tween, and `to` after each one. */
export type Tween = readonly [start: number, end: number, from: number, to: number, easing?: keyof typeof easings]
type Value = number | readonly Tween[]
/** A movement along a polyline at constant speed. Times are in ms. */
export type Run = readonly [start: number, end: number, path: readonly Point[]]

export interface StageElement {
  /** An SVG group. Its origin is the anchor for positioning, rotating and scaling. */
  picture: Component
  /** The picture's `currentColor`. */
  color?: string
  x?: Value
  y?: Value
  /** Movements along paths; overrides `x` and `y`. */
  runs?: readonly Run[]
  /** In degrees, clockwise. */
  turn?: Value
  scale?: Value
  opacity?: Value
}

/** An animation on a stage of 600 by 460 units. */
export interface Composition {
  /** In drawing order. */
  elements: readonly StageElement[]
  /** In ms. At this time playback loops back to `repeatsFrom` or, without it, holds the last frame. */
  end: number
  repeatsFrom?: number
  /** The time of the still frame that is shown to users who prefer reduced motion. */
  stillTime: number
}

/** Maps the elapsed playback time to a time in the composition, taking its loop into account. */
export function timeAt({ end, repeatsFrom }: Composition, elapsed: number) {
  if (elapsed < end) return elapsed
  return repeatsFrom === undefined ? end : repeatsFrom + ((elapsed - end) % (end - repeatsFrom))
}

/** The most recently started step, or the first step if none has started yet. */
const current = <Step extends Tween | Run>(steps: readonly Step[], time: number) =>
  steps.filter(([start]) => start <= time).at(-1) ?? steps[0]!

const partOf = (start: number, end: number, time: number) =>
  time < end ? Math.max(0, (time - start) / (end - start)) : 1

function valueAt(value: Value, time: number) {
  if (typeof value === 'number') return value
  const [start, end, from, to, easing = 'linear'] = current(value, time)
  return from + (to - from) * easings[easing](partOf(start, end, time))
}

function pointAt(runs: readonly Run[], time: number): Point {
  const [start, end, path] = current(runs, time)
  const legs = path.slice(1).map(([x, y], index) => {
    const [fromX, fromY] = path[index]!
    return { fromX, fromY, x: x - fromX, y: y - fromY, length: Math.hypot(x - fromX, y - fromY) }
  })
  let left = partOf(start, end, time) * legs.reduce((sum, { length }) => sum + length, 0)
  for (const { fromX, fromY, x, y, length } of legs) {
    if (left < length) return [fromX + (x * left) / length, fromY + (y * left) / length]
    left -= length
  }
  return path.at(-1)!
}

/** An element's position, rotation, scale and opacity at a given time. */
export function stateAt({ runs, x = 0, y = 0, turn = 0, scale = 1, opacity = 1 }: StageElement, time: number) {
  const [left, top] = runs ? pointAt(runs, time) : [valueAt(x, time), valueAt(y, time)]
  return { x: left, y: top, turn: valueAt(turn, time), scale: valueAt(scale, time), opacity: valueAt(opacity, time) }
}
