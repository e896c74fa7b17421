/*
 * Composes the drawing of one office floor as a flat list of marks. `planFloor` supplies the
 * geometry of rooms, benches, desks, exits and terrace, and the helpers here add the walls and the
 * furniture around it. Repeated parts are laid out once in the coordinates of the first wing and
 * then shifted south by each wing's offset.
 */
import type { Floor } from '../../src/base/records/places'
import { deskCountOf, type Site } from '../seed/buildings'
import { roomsOf } from '../seed/desks'
import { LOOSE_DESK_LIMIT, planFloor, wingOffsets, type Box, type Point } from '../seed/floor-plan'
import { bar, bench, cabinet, lounge, plant, planter, roundTable } from './furniture'
import { fillers, pavilion } from './halls'
import { circle, label, path, rect, shifted, type Mark } from './marks'
import { kitchen, library, meetingRoom, serviceRoom, type Side } from './rooms'

/**
 * The y centres of the cupboards and plants beside the benches: a cupboard is 92 high and starts
 * 46 above.
 */
const BENCH_ROWS = [200, 560, 1840, 2200]

/** The outer wall with its windows and exits. The wall is indented around the terrace. */
function facade(w: number, offsets: number[], [x, y, deckWidth, h]: Box, exits: readonly Point[]): Mark[] {
  // The last offset places the bottom wall, so `offsets` needs at least one entry.
  const [right, bottom] = [w - 40, 2360 + offsets.at(-1)!]
  // If the terrace ends short of the right wall, the outline climbs back to the terrace's top edge
  // and runs on to that wall. If it reaches the wall, this stays empty and the outline goes
  // straight down.
  const corner = x + deckWidth < right ? `V${y}H${right}` : ''
  const windows = [
    ...(w === 4000 ? [100, 1100, 2100, 3140] : [100, 1100]).flatMap(left =>
      [40, bottom].map(top => `M${left} ${top}h370M${left + 390} ${top}h370`),
    ),
    ...[40, right].flatMap(side => offsets.flatMap(dy => [480, 1570, 1940].map(top => `M${side} ${top + dy}v350`))),
    `M40 110v350M${x + 30} ${y + h}h${deckWidth - 60}`,
    ...(corner ? [`M${right} 110v350`] : []),
  ]
  const whole: Box = [40, 40, w - 80, bottom - 40]
  // An exit below y 2300 becomes a door in the bottom wall, and others go to the left or right
  // wall depending on whether x is under 100. Each door is 120 long and centred on its exit, so x
  // 1000 spans 940 to 1060.
  const doors = exits.map(([dx, dy]) =>
    dy > 2300 ? `M${dx - 60} ${bottom}h120` : `M${dx < 100 ? 40 : right} ${dy - 60}v120`,
  )
  // SVG paints later shapes over earlier ones, so windows and exits have to follow the wall they
  // sit on.
  return [
    path('wall', whole, `M40 40H${x}V${y + h}H${x + deckWidth}${corner}V${bottom}H40Z`),
    path('window', whole, windows.join('')),
    ...(doors.length ? [path('exit', whole, doors.join(''))] : []),
  ]
}

function terrace([x, y, w, h]: Box): Mark[] {
  // Planks are 24 apart, starting half a step in: a deck 240 wide gets 10, the first at x + 12.
  const planks = Array.from({ length: Math.floor(w / 24) }, (_, i) => `M${x + 24 * (i + 0.5)} ${y}v${h}`)
  return [
    rect('deck', [x, y, w, h]),
    path('plank', [x, y, w, h], planks.join(''), 1),
    ...plant(x + 46, y + 44, 28),
    ...plant(x + w - 42, y + 66, 24),
    ...plant(x + 40, y + 218, 20),
    ...roundTable(x + w / 2 + 14, y + 180, 4, 24),
    label('Terrace', x + w / 2, y + 84, 1),
  ]
}

/** A planter and a cupboard, each between two benches. */
const dividers = (x: number, isCupboardNorth: boolean): Mark[] => [
  ...cabinet([x + 90, isCupboardNorth ? 414 : 1954, 580, 32], 10),
  ...planter([x + 90, isCupboardNorth ? 1954 : 414, 580, 32]),
]

/** The furniture between the desks: cupboards, plants and seating areas. */
function between(w: number, deskCount: number): Mark[] {
  // Floors with more desks than `LOOSE_DESK_LIMIT` get no dividers. On the others the sides
  // alternate: at x 100 the planter is north and the cupboard south, at x 1100 the reverse.
  return [
    ...(w === 4000 ? [1000, 3000] : [1000]).flatMap(x =>
      BENCH_ROWS.flatMap(y => [...cabinet([x - 112, y - 46, 32, 92], 3), ...plant(x + 66, y, 20)]),
    ),
    ...(w === 4000 ? [100, 1100, 2100, 3140] : [100, 1100]).flatMap((x, i) => [
      ...(deskCount > LOOSE_DESK_LIMIT ? [] : dividers(x, i % 2 === 1)),
      ...lounge(x, 838, 'bottom'),
      ...bar([x + 440, 856, 240, 34], ['top']),
      ...bar([x + 80, 1510, 240, 34], ['bottom']),
      ...lounge(x + 400, 1516, 'top'),
    ]),
  ]
}

/**
 * Three booths, each 84 high with a gap of 8. The outline starts at 60 on the right side and ends
 * at 16, which leaves a doorway 44 high.
 */
const booths = (x: number, top: number): Mark[] =>
  [0, 92, 184].flatMap(dy => [
    path('room', [x, top + dy, 80, 84], `M${x + 80} ${top + dy + 60}v24h-80v-84h80v16`),
    rect('top', [x + 8, top + dy + 20, 16, 44], 1, 4),
    circle('top', x + 46, top + dy + 42, 11, 1),
  ])

/** Amenities outside rooms: printer, water, first aid, defibrillator, lockers, lost and found, aquarium. */
const niches: Mark[] = [
  ...[925, 1045].flatMap(y => rect('top', [927, y, 40, 70], 1, 4)),
  ...[1290, 1410].flatMap(y => rect('top', [926, y, 16, 60], 1, 2)),
  ...cabinet([1696, 908, 56, 200], 8),
  rect('top', [1931, 1285, 34, 70], 1, 4),
  rect('water', [1931, 1400, 38, 84], 1, 6),
]

/** The reception desk at the main entrance. */
const reception: Mark[] = [
  ...[1908, 2060].flatMap(x => planter([x, 2100, 32, 180])),
  rect('top', [1908, 1765, 40, 150], 1, 12),
  circle('top', 1892, 1840, 11, 1),
]

/**
 * The filter leaves an opening around x 2000, in line with the reception. At a width of 2280, 47
 * positions are generated and the 5 from 1900 to 2084 are removed.
 */
const hedge = (w: number): Mark[] =>
  Array.from({ length: Math.floor(w / 46) - 2 }, (_, i) => 60 + 46 * i)
    .filter(x => Math.abs(x - 2000) > 120)
    .flatMap((x, i) => plant(x, 2382, 12 + (i % 3) * 2, 1))

/**
 * Tells which side of a room its door is on. The door's y must equal the box's top exactly, and
 * any other value counts as the bottom.
 */
const frontOf = ([, top]: Box, [, y]: Point): Side => (y === top ? 'top' : 'bottom')

export function officePlan(floor: Floor, site: Site, isLowest: boolean): Mark[] {
  const deskCount = deskCountOf(site, floor.id)
  const offsets = wingOffsets(site.wings)
  // Any width other than 4000 is drawn as 2280.
  const w = floor.mapDimensions.x === 4000 ? 4000 : 2280
  const { rooms, service, benches, desks, exits, terrace: deck } = planFloor(w, deskCount, site.wings)
  const inEveryWing = (marks: Mark[]) => offsets.flatMap(dy => shifted(marks, dy))
  // Puts marks in the last wing, and only on the lowest floor.
  const atEntrance = (marks: Mark[]) => (isLowest ? shifted(marks, offsets.at(-1)!) : [])
  const places = roomsOf(floor.id)
  // Each bench receives the desks strictly inside its box, so a desk exactly on an edge would be
  // drawn with none.
  return [
    ...inEveryWing((w === 4000 ? [1365, 2565] : [1365]).map(x => rect('core', [x + 5, 900, 25, 240]))),
    ...niches,
    ...benches.flatMap(({ box: [x, y, width, h] }) =>
      bench(
        [x, y, width, h],
        desks.filter(([dx, dy]) => dx > x && dx < x + width && dy > y && dy < y + h),
      ),
    ),
    ...(deskCount
      ? [...inEveryWing([...between(w, deskCount), ...booths(1890, 400)]), ...atEntrance(reception)]
      : pavilion),
    ...(fillers[site.record.shortname] ?? []),
    ...rooms.flatMap(({ box, door, bookable }, i) => {
      // Rooms are matched by index, so `roomsOf` must list them in the order of `planFloor`. A
      // different order would swap names and capacities, and a missing entry would throw here.
      const { name, capacity } = places[i]!
      if (bookable) return meetingRoom(box, door[0], frontOf(box, door), name.split(' ')[0]!, capacity)
      // The name decides how a room that can't be booked is drawn: without the `Kitchen` prefix it
      // becomes a library.
      return name.startsWith('Kitchen') ? kitchen(box) : library(box)
    }),
    ...service.flatMap(({ kind, box, door }) => serviceRoom(kind, box, door[0], frontOf(box, door))),
    ...terrace(deck),
    ...facade(w, offsets, deck, isLowest ? exits : []),
    ...atEntrance(hedge(w)),
  ]
}
