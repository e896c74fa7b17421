type Point = [x: number, y: number]
export type Box = [x: number, y: number, w: number, h: number]
/** A corridor: runs along x or y. */
type Way = [Point, Point]

const ROOMS_NORTH = [40, 335, 630, 1080, 1400, 2280, 2600, 3080, 3375, 3670]
const ROOMS_SOUTH = [40, 335, 3080]

/** One floor as drawn and walked, in its own pixels: 4000 or 2280 wide, 2400 high. */
export function planFloor(w: 4000 | 2280, deskCount: number) {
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
    })),
    { kind: 'womens-restroom', box: [630, 1260, 285, 240] as Box },
    { kind: 'accessible', box: [3375, 1260, 285, 240] as Box },
    { kind: 'storage', box: [3670, 1260, 285, 240] as Box },
  ].filter(fits)

  const benches: { box: Box }[] = []
  const desks: Point[] = []
  for (const y of [200, 560, 1840, 2200])
    for (const x of [100, 1100, 2100, 3140]) {
      const bench = { box: [x, y - 48, 760, 96] as Box }
      if (!fits(bench) || desks.length >= deskCount) continue
      benches.push(bench)
      for (const dy of [-24, 24]) for (let i = 0; i < 8; i++) desks.push([x + 50 + i * 94, y + dy])
    }

  const ways: Way[] = [90, 380, 740, 1200, 1660, 2020, 2310].map(y => [
    [60, y],
    [w - 60, y],
  ])
  for (const x of [1000, 3000])
    if (x < w)
      ways.push([
        [x, 90],
        [x, 2310],
      ])
  ways.push([
    [2000, 1200],
    [2000, 2340],
  ])
  const exits: Point[] = [
    [60, 1200],
    [w - 60, 1200],
    [2000, 2340],
  ]
  return { rooms, service, benches, desks: desks.slice(0, deskCount), ways, exits }
}
