/*
 * Draws single rooms of an office floor as lists of marks: an outline with an opening, then
 * fittings placed at offsets from the room's box. A `Side` names the edge of the box that faces
 * the corridor. The exported functions share `walls`, and the rooms with a door add `leaf` at the
 * same opening. Most offsets are fixed numbers, so a box has to be large enough for its kind of
 * room.
 */
import { MARGIN, type Box } from '../seed/floor-plan'
import { cabinet, meetingTable, roundTable, sofa } from './furniture'
import { circle, label, path, rect, type Mark } from './marks'

export type Side = 'top' | 'bottom'

/** Half the gap between adjacent rooms. Their shared wall is drawn in the middle of the gap. */
const GAP = 5

/** Four walls with an opening towards the corridor. */
function walls(style: 'room' | 'core', [x, y, w, h]: Box, side: Side, middle: number, width: number, gap = GAP): Mark {
  // The front is the corridor edge, and the back is the edge opposite.
  const [front, back] = side === 'top' ? [y, y + h] : [y + h, y]
  // The line runs from the opening's right end around the room to its left end, leaving the
  // opening undrawn. For the box [100, 0, 200, 150], side top, middle 150 and width 64 it is M182
  // 0 H305 V150 H95 V0 H118, provided MARGIN is at most 95. Only the left wall is held at MARGIN.
  const outline = `M${middle + width / 2} ${front}H${x + w + gap}V${back}H${Math.max(x - gap, MARGIN)}V${front}H${middle - width / 2}`
  return path(style, [x, y, w, h], outline)
}

/** A door leaf with its swing arc, opening into the room. */
function leaf(x: number, y: number, side: Side, width: number): Mark {
  // The hinge is at the left end of the opening. The sweep flag flips with the side so that the
  // arc stays centred on the hinge. A leaf at x 150, y 0 on the top side goes from (118, 0) to
  // (118, 64), then swings to (182, 0).
  const [left, into, sweep] = [x - width / 2, side === 'top' ? width : -width, side === 'top' ? 0 : 1]
  const box: Box = [left, Math.min(y, y + into), width, width]
  return path('line', box, `M${left} ${y}v${into}a${width} ${width} 0 0 ${sweep} ${width} ${-into}`, 1)
}

/**
 * Shared by the wall opening and the leaf, so that the swing arc ends exactly at the far side of
 * the opening.
 */
const DOOR = 64

export function meetingRoom(box: Box, doorX: number, side: Side, name: string, seats: number): Mark[] {
  const [x, y, w, h] = box
  // The screen hangs 12 units in from the back wall, whichever side the corridor is on.
  const [front, wall] = side === 'top' ? [y, y + h - 12] : [y + h, y + 12]
  return [
    walls('room', box, side, doorX, DOOR),
    path('glass', [x, front, w, 0], `M${x + 110} ${front}h${w - 130}`, 1),
    path('screen', [x, wall, w, 0], `M${x + w / 2 - 50} ${wall}h100`, 2),
    leaf(doorX, front, side, DOOR),
    ...meetingTable(x + w / 2, y + h / 2, seats),
    label(name, x + w / 2, y + 18),
  ]
}

export function kitchen(box: Box): Mark[] {
  const [x, y, w, h] = box
  // The counter is 36 deep, which leaves 8 units between it and the back wall. The furthest
  // divider stands at x + 780, so the box must be wider than that.
  const counter = y + h - 44
  return [
    walls('room', box, 'top', x + w / 2, 260),
    rect('top', [x + 8, counter, w - 16, 36], 1),
    ...[60, 104].map(dx => rect('line', [x + dx, counter + 8, 36, 20], 2, 5)),
    ...[0, 1, 2, 3].map(i => circle('line', x + 182 + 20 * (i % 2), counter + 9 + 18 * (i >> 1), 7, 2)),
    path('line', [x + 600, counter, 180, 36], [600, 660, 720, 780].map(dx => `M${x + dx} ${counter}v36`).join(''), 2),
    ...[110, 250, 590, 730].flatMap(dx => roundTable(x + dx, y + 112, 4, 26)),
    label('Kitchen', x + w / 2, y + 18),
  ]
}

/**
 * Six cabinets at a pitch of 136 end at x + 824, so the box must be wider than that. The table at
 * x + 183 is midway between the sofas, whose facing edges are at x + 136 and x + 230.
 */
export function library(box: Box): Mark[] {
  const [x, y, w, h] = box
  return [
    walls('room', box, 'top', x + w / 2, 260),
    ...[0, 1, 2, 3, 4, 5].flatMap(i => cabinet([x + 14 + 136 * i, y + h - 36, 130, 26], 5)),
    ...[x + 12, x + w - 38].flatMap(shelf => cabinet([shelf, y + 16, 26, 170], 6)),
    ...sofa([x + 90, y + 56, 46, 112], 'left'),
    ...sofa([x + 230, y + 56, 46, 112], 'right'),
    circle('top', x + 183, y + 112, 22, 1),
    ...[570, 710].flatMap(dx => roundTable(x + dx, y + 112, 4, 28)),
    label('Library', x + w / 2, y + 18),
  ]
}

/** A toilet against the top or bottom wall. */
const toilet = (x: number, wall: number, side: Side): Mark[] => {
  // Points away from the wall. With the wall at y 500 on the bottom side, the tank spans 480 to
  // 490 and the bowl is centred at 468.
  const out = side === 'top' ? 1 : -1
  return [rect('line', [x - 12, wall + out * 15 - 5, 24, 10], 2, 3), circle('line', x, wall + out * 32, 10, 2)]
}
const basin = (x: number, y: number): Mark => rect('line', [x - 13, y - 9, 26, 18], 2, 7)

/** The interior drawing of each kind of service room. */
const FITTINGS: Record<string, (box: Box) => Mark[]> = {
  elevator: ([x, y, w, h]) => {
    const [left, top, right, bottom] = [x + 16, y + 16, x + w - 16, y + h - 16]
    // Z returns the pen to the top left corner, so the L that follows draws the first diagonal.
    // The second one needs its own M.
    const cabin = `M${left} ${top}H${right}V${bottom}H${left}ZL${right} ${bottom}M${right} ${top}L${left} ${bottom}`
    return [path('line', [x, y, w, h], cabin)]
  },
  stairs: ([x, y, w, h]) => {
    // Ten steps, 18 apart, run from y + 30 to y + 192. The centre line's length of 162 is 9 × 18
    // and has to change with them.
    const steps = Array.from({ length: 10 }, (_, i) => `M${x + 10} ${y + 30 + 18 * i}h${w - 20}`)
    return [path('line', [x, y, w, h], `${steps.join('')}M${x + w / 2} ${y + 30}v162`)]
  },
  'mens-restroom': ([x, y, w, h]) => [
    path('partition', [x, y, w, h], `M${x} ${y + 70}h18M${x + 60} ${y}v70M${x + 52} ${y + 70}h26`, 1),
    ...[30, 90].flatMap(dx => toilet(x + dx, y, 'top')),
    ...[104, 140].map(dy => basin(x + w - 20, y + dy)),
    leaf(x + w / 2, y + h, 'bottom', DOOR),
  ],
  'womens-restroom': ([x, y, w, h]) => {
    // Dividers are 71 apart, and the last one falls on the right wall, which `walls` draws GAP
    // outside the box. The stalls come out equal when w + 5 is close to 4 × 71 = 284.
    const stalls = [71, 142, 213, w + GAP].map(dx => `M${x + dx} ${y + h}v-74h-20`)
    return [
      path('partition', [x, y, w, h], stalls.join(''), 1),
      ...[36, 107, 178, 249].flatMap(dx => toilet(x + dx, y + h, 'bottom')),
      ...[30, 68, 217, 255].map(dx => basin(x + dx, y + 18)),
      leaf(x + w / 2, y, 'top', DOOR),
    ]
  },
  accessible: ([x, y, w, h]) => [
    // A wheelchair turning circle, grab rails and a changing bench.
    circle('line', x + w / 2, y + 136, 30, 2),
    ...toilet(x + 64, y + h, 'bottom'),
    path('partition', [x, y, w, h], [32, 96].map(dx => `M${x + dx} ${y + h - 12}v-44`).join(''), 2),
    basin(x + 150, y + h - 20),
    rect('top', [x + w - 62, y + 90, 50, 130], 1, 8),
    leaf(x + w / 2, y, 'top', DOOR),
  ],
  // The back shelf starts 20 units clear of the side shelves and is w - 120 wide, so the box must
  // be wider than 120.
  storage: ([x, y, w, h]) => [
    ...[x + 10, x + w - 40].flatMap(shelf => cabinet([shelf, y + 16, 30, h - 26], 5)),
    ...cabinet([x + 60, y + h - 40, w - 120, 30], 4),
    leaf(x + w / 2, y, 'top', DOOR),
  ],
}

/**
 * The fittings receive only the box, and those with a door put its leaf at the middle of a fixed
 * edge: bottom for mens-restroom, top for the others. For these kinds, `doorX` and `side` must
 * agree with that, or leaf and opening come apart. Rooms up to 120 wide get walls on the box
 * itself. An unknown kind yields just the walls.
 */
export const serviceRoom = (kind: string, box: Box, doorX: number, side: Side): Mark[] => [
  walls('core', box, side, doorX, DOOR, box[2] > 120 ? GAP : 0),
  ...(FITTINGS[kind]?.(box) ?? []),
]
