export type Point = [x: number, y: number]
export type Box = [x: number, y: number, w: number, h: number]
/** A horizontal or vertical corridor segment. */
export type Way = [Point, Point]

const ROOMS_NORTH = [40, 335, 630, 1080, 1400, 2280, 2600, 3080, 3375, 3670]
const ROOMS_SOUTH = [40, 335, 3080]
/** How far the outer walls stand from the edge of the drawing. */
export const MARGIN = 40

/** The y of each row of benches, the seats on each side of a bench, their spacing and the offset of the first. */
const LOOSE_BENCHES = { rows: [200, 560, 1840, 2200], seats: 8, gap: 94, inset: 50 }
const DENSE_BENCHES = { rows: [200, 424, 560, 1840, 1976, 2200], seats: 17, gap: 44, inset: 28 }
/** A floor with more desks than this gets the dense benches. */
export const LOOSE_DESK_LIMIT = 256

/** A wing has four rows of benches and a band of rooms. A floor with several wings repeats them towards the south. */
const WING_DEPTH = 2320
/** How far each wing lies south of the first. */
export const wingOffsets = (wings = 1) => Array.from({ length: wings }, (_, i) => i * WING_DEPTH)
export const floorHeight = (wings = 1) => wings * WING_DEPTH + 2 * MARGIN

/** The layout of a floor, shared by drawing and routing. In floor pixels; with one wing it is 2400 high. */
export function planFloor(w: 4000 | 2280, deskCount: number, wings = 1) {
  const offsets = wingOffsets(wings)
  const height = floorHeight(wings)
  const inEveryWing = <T extends { box: Box; door: Point }>(places: T[]): T[] =>
    offsets.flatMap(dy =>
      places.map(({ box: [x, y, ...size], door: [doorX, doorY] }, i) => ({
        ...places[i]!,
        box: [x, y + dy, ...size],
        door: [doorX, doorY + dy],
      })),
    )
  const fits = ({ box }: { box: Box }) => box[0] + box[2] <= w
  const rooms = [
    ...ROOMS_NORTH.map(x => ({ box: [x, 900, 285, 240] as Box, door: [x + 60, 1140] as Point, bookable: true })),
    ...ROOMS_SOUTH.map(x => ({ box: [x, 1260, 285, 240] as Box, door: [x + 60, 1260] as Point, bookable: true })),
    // The kitchen and the library.
    ...[1080, 2080].map(x => ({ box: [x, 1260, 840, 240] as Box, door: [x + 420, 1260] as Point, bookable: false })),
  ].filter(fits)
  const service = [
    ...['elevator', 'elevator', 'stairs', 'mens-restroom'].map((kind, i) => ({
      kind,
      box: [1760 + 120 * i, 900, 120, 240] as Box,
      door: [1820 + 120 * i, 1140] as Point,
    })),
    ...[
      { kind: 'womens-restroom', x: 630 },
      { kind: 'accessible', x: 3375 },
      { kind: 'storage', x: 3670 },
    ].map(({ kind, x }) => ({ kind, box: [x, 1260, 285, 240] as Box, door: [x + 142, 1260] as Point })),
  ].filter(fits)

  const benches: { box: Box }[] = []
  const desks: Point[] = []
  const { rows, seats, gap, inset } = deskCount > LOOSE_DESK_LIMIT ? DENSE_BENCHES : LOOSE_BENCHES
  for (const y of offsets.flatMap(dy => rows.map(y => y + dy)))
    for (const x of [100, 1100, 2100, 3140]) {
      const bench = { box: [x, y - 48, 760, 96] as Box }
      if (!fits(bench) || desks.length >= deskCount) continue
      benches.push(bench)
      for (const dy of [-24, 24]) for (let i = 0; i < seats; i++) desks.push([x + inset + i * gap, y + dy])
    }

  // A terrace cuts into the north side.
  const terrace: Box = [1880, MARGIN, w === 4000 ? 200 : 360, 270]
  // Corridors between two desk rows are nearer the outer row, so that a route leaves each desk on its chair's side.
  const ways: Way[] = offsets.flatMap(dy =>
    [350, 740, 1200, 1660, 2050, 2310].map((y): Way => [
      [60, y + dy],
      [w - 60, y + dy],
    ]),
  )
  ways.push([
    [60, 90],
    [1840, 90],
  ])
  if (w === 4000)
    ways.push([
      [2120, 90],
      [3940, 90],
    ])
  for (const x of [1000, 3000])
    if (x < w)
      ways.push([
        [x, 90],
        [x, height - 90],
      ])
  ways.push([
    [2000, 1200],
    [2000, height - 60],
  ])
  const exits: Point[] = [
    [60, 1200],
    [w - 60, 1200],
    [2000, height - 60],
  ]
  return {
    rooms: inEveryWing(rooms),
    service: inEveryWing(service),
    benches,
    desks: desks.slice(0, deskCount),
    terrace,
    ways,
    exits,
  }
}
