import type { Component } from 'vue'

export type Point = readonly [x: number, y: number]

const easings = {
  linear: (part: number) => part,
  easeOutQuad: (part: number) => 1 - (1 - part) ** 2,
  easeOutCubic: (part: number) => 1 - (1 - part) ** 3,
  easeInOutQuad: (part: number) => (part < 0.5 ? 2 * part ** 2 : 1 - 2 * (1 - part) ** 2),
}

/** Times are in ms. Before the first change its `from` holds, after each its `to`. */
export type Change = readonly [start: number, end: number, from: number, to: number, easing?: keyof typeof easings]
type Value = number | readonly Change[]
/** Along straight legs, at an even speed. */
export type Run = readonly [start: number, end: number, path: readonly Point[]]

export interface StageElement {
  /** An SVG group, drawn around the point by which it is placed, turned and scaled. */
  picture: Component
  /** What the picture calls `currentColor`. */
  color?: string
  x?: Value
  y?: Value
  /** In place of x and y. */
  runs?: readonly Run[]
  /** In degrees, clockwise. */
  turn?: Value
  scale?: Value
  opacity?: Value
}

/** A little film on a stage of 600 by 460. */
export interface Composition {
  /** In drawing order. */
  elements: readonly StageElement[]
  /** Then it goes on from `repeatsFrom`, or holds its last frame. */
  end: number
  repeatsFrom?: number
  /** The frame that tells it all to who wants no motion. */
  telling: number
}

/** The time of the composition after it has played for so long. */
export function timeAt({ end, repeatsFrom }: Composition, played: number) {
  if (played < end) return played
  return repeatsFrom === undefined ? end : repeatsFrom + ((played - end) % (end - repeatsFrom))
}

/** The step that began last; before the first, the first. */
const current = <Step extends Change | Run>(steps: readonly Step[], time: number) =>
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

/** What an element looks like at a time of its composition. */
export function lookAt({ runs, x = 0, y = 0, turn = 0, scale = 1, opacity = 1 }: StageElement, time: number) {
  const [left, top] = runs ? pointAt(runs, time) : [valueAt(x, time), valueAt(y, time)]
  return { x: left, y: top, turn: valueAt(turn, time), scale: valueAt(scale, time), opacity: valueAt(opacity, time) }
}
