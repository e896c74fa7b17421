import type { Box } from '../seed/floor-plan'
import { circle, path, rect, type Mark } from './marks'

const CHAIR = 11

/** A row of chairs centred on x, y. */
function row(count: number, x: number, y: number, gap: number, upright = false): Mark[] {
  return Array.from({ length: count }, (_, i) => {
    const off = (i - (count - 1) / 2) * gap
    return upright ? circle('top', x, y + off, CHAIR, 1) : circle('top', x + off, y, CHAIR, 1)
  })
}

/** A round table with its chairs around it. */
export function roundTable(x: number, y: number, seats: number, r = 34): Mark[] {
  const chairs = Array.from({ length: seats }, (_, i) => {
    const angle = ((i + 0.5) / seats) * 2 * Math.PI
    const [cx, cy] = [x + (r + 14) * Math.cos(angle), y + (r + 14) * Math.sin(angle)]
    return circle('top', Math.round(cx), Math.round(cy), CHAIR, 1)
  })
  return [...chairs, circle('top', x, y, r, 1)]
}

/** A long table with chairs on both sides, and also at both ends if it seats eight or more. */
function longTable(x: number, y: number, seats: number): Mark[] {
  const ends = seats >= 8 ? 1 : 0
  const side = seats / 2 - ends
  const [w, h] = [side * 34 + 14, 56]
  return [
    ...[-1, 1].flatMap(end => [
      ...row(side, x, y + end * (h / 2 + 11), 34),
      ...row(ends, x + end * (w / 2 + 11), y, 0, true),
    ]),
    rect('top', [x - w / 2, y - h / 2, w, h], 1, 14),
  ]
}

/** Rows of chairs facing a screen. */
const audience = (x: number, y: number): Mark[] => [-48, -18, 12, 42].flatMap(dy => row(5, x, y + dy, 36))

/** Seating for a room's capacity, centred on x, y, where the app draws the room's marker. */
export function meetingTable(x: number, y: number, seats: number): Mark[] {
  if (seats > 12) return audience(x, y)
  return seats <= 4 ? roundTable(x, y, seats, seats === 2 ? 26 : 34) : longTable(x, y, seats)
}

/** Two rows of desks face to face. Only outlines are drawn, because the app draws the desks underneath the plan. */
export function bench([x, y, w, h]: Box, desks: readonly (readonly [number, number])[]): Mark[] {
  const middle = y + h / 2
  const columns = [...new Set(desks.map(([dx]) => dx))]
  const between = columns.slice(1).map((dx, i) => `M${(dx + columns[i]!) / 2} ${y + 4}v${h - 8}`)
  return [
    ...desks.map(([dx, dy]) => circle('top', dx, dy < middle ? y - 8 : y + h + 8, CHAIR, 1)),
    rect('line', [x + 3, y + 2, w - 8, h - 4], 0, 6),
    path('line', [x, y, w, h], between.join(''), 1),
    path('screen', [x, y, w, h], `M${x + 8} ${middle}h742`, 1),
  ]
}

export const plant = (x: number, y: number, r: number, from = 0): Mark[] => [
  circle('leaf', x, y, r, from),
  circle('light', x - r * 0.25, y - r * 0.25, r * 0.5, from),
]

/** Tree positions and radii in a box. They look random but are evenly spread, and differ from box to box. */
export const scatter = (count: number, [x, y, w, h]: Box): (readonly [x: number, y: number, r: number])[] =>
  Array.from({ length: count }, (_, i) => {
    const r = 18 + ((i * 5) % 7) * 3
    const across = (0.5 + (x + i) * 0.7548776662 + ((i * i) % 13) / 90) % 1
    const down = (0.5 + (y + i) * 0.5698402909) % 1
    return [Math.round(x + r + across * (w - 2 * r)), Math.round(y + r + down * (h - 2 * r)), r]
  })

export function planter([x, y, w, h]: Box): Mark[] {
  const [long, r] = [Math.max(w, h), Math.min(w, h) / 2 - 4]
  const count = Math.floor(long / (2.2 * r))
  return [
    rect('top', [x, y, w, h], 1, 6),
    ...Array.from({ length: count }, (_, i) => {
      const along = ((i + 0.5) * long) / count
      return plant(w > h ? x + along : x + w / 2, w > h ? y + h / 2 : y + along, r, 1)
    }).flat(),
  ]
}

/** A high table with stools on the given sides. */
export const bar = ([x, y, w, h]: Box, sides: ('top' | 'bottom')[] = ['top', 'bottom']): Mark[] => [
  ...sides.flatMap(side => row(Math.floor(w / 40), x + w / 2, side === 'top' ? y - 10 : y + h + 10, 40)),
  rect('top', [x, y, w, h], 1, 8),
]

/** Two sofas with a small table between them. `back` is the side of the backrests. */
export const lounge = (x: number, y: number, back: 'top' | 'bottom'): Mark[] => [
  ...[0, 200].flatMap(dx => sofa([x + dx, y, 130, 46], back)),
  circle('top', x + 165, y + 23, 18, 1),
]

/** `back` is the side of the backrest. */
export function sofa([x, y, w, h]: Box, back: 'top' | 'bottom' | 'left' | 'right'): Mark[] {
  const d = 12
  const seat: Record<typeof back, string> = {
    top: `M${x + d} ${y + h}v${d - h}h${w - 2 * d}v${h - d}`,
    bottom: `M${x + d} ${y}v${h - d}h${w - 2 * d}v${d - h}`,
    left: `M${x + w} ${y + d}h${d - w}v${h - 2 * d}h${w - d}`,
    right: `M${x} ${y + d}h${w - d}v${h - 2 * d}h${d - w}`,
  }
  return [rect('top', [x, y, w, h], 1, 12), path('line', [x, y, w, h], seat[back], 2)]
}

/** Draws shelves, lockers or a cupboard as a box divided into equal parts. */
export function cabinet([x, y, w, h]: Box, parts: number): Mark[] {
  const lines = Array.from({ length: parts - 1 }, (_, i) =>
    w > h ? `M${x + ((i + 1) * w) / parts} ${y}v${h}` : `M${x} ${y + ((i + 1) * h) / parts}h${w}`,
  )
  return [rect('top', [x, y, w, h], 1, 3), path('line', [x, y, w, h], lines.join(''), 2)]
}
