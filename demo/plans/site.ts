/*
 * Draws the campus map as a list of marks, from the seeded sites and a few fixed areas. `sitePlan`
 * first collects the areas to keep clear, then filters scattered plants against them, and finally
 * adds a roof for each site that has a footprint. `house` takes its terrace from the same planner
 * as the office floors, so the cut-out in the roof follows the indoor plan.
 */
import type { Floor } from '../../src/base/records/places'
import { ENTRANCE, SITE_PATH, sites, toCampus } from '../seed/buildings'
import { planFloor, type Box } from '../seed/floor-plan'
import { plant, scatter } from './furniture'
import { circle, label, path, rect, type Mark } from './marks'

const PATH = SITE_PATH[0][1]
/**
 * Must enclose the pond's hand-written curve in `sitePlan`, since this box decides both where
 * plants may stand and which tiles include the pond. Move the two together.
 */
const POND: Box = [980, 960, 440, 180]
const CAR_PARK: Box = [2520, 980, 400, 160]

/** A building seen from above: a roof with a terrace cut-out, and skylights or a glass roof over the garden. */
function house(name: string, box: Box, hasGarden: boolean): Mark[] {
  const [x, y, w, h] = box
  const [left, top, width, depth] = planFloor(w > 500 ? 4000 : 2280, 0).terrace
  const [from, to] = [toCampus(box, { x: left, y: top }), toCampus(box, { x: left + width, y: top + depth })]
  // A terrace that ends within 20 units of the right edge removes the roof's corner. Otherwise the
  // cut-out is a notch in the top edge, with roof on both sides.
  const isCorner = to.x > x + w - 20
  const notch = isCorner ? `H${from.x}V${to.y}H${x + w}` : `H${from.x}V${to.y}H${to.x}V${y}H${x + w}`
  // A roof 600 wide gets floor(600 / 130) = 4 skylights, the last ending at x + 510. The row
  // always stops at least 10 units before the right edge.
  const skylights = (line: number) =>
    Array.from({ length: Math.floor(w / 130) }, (_, i) => rect('glass', [x + 36 + 130 * i, y + line, 84, 44], 1, 4))
  const panes = Array.from({ length: 12 }, (_, i) => `M${x + 12 + 36 * (i + 1)} ${y + 312}v156`)
  return [
    path('roof', box, `M${x} ${y}${notch}V${y + h}H${x}Z`),
    ...plant((from.x + to.x) / 2, (from.y + to.y) / 2, 14),
    rect('core', [x + 352, y + 184, 96, 44], 0, 4),
    ...skylights(90),
    ...(hasGarden
      ? [rect('water', [x + 12, y + 312, w - 24, 156], 0, 4), path('line', box, panes.join(''), 1)]
      : skylights(360)),
    label(name, x + w / 2, y + 250),
  ]
}

/** Draws the campus map: buildings, paths and trees. */
export function sitePlan({ mapDimensions: { x: w, y: h } }: Floor): Mark[] {
  const houses = sites.flatMap(({ record, footprint }) => (footprint ? [{ record, footprint }] : []))
  // Each footpath starts slightly outside the building's entrance.
  const doors = houses.map(({ footprint }) => toCampus(footprint, { x: ENTRANCE.x, y: ENTRANCE.y + 190 }))
  // Paths are boxes without height or width, and their gap supplies the clearance: a plant of
  // radius 20 must be centred more than 56 from the main path. Doors have to lie above PATH, or
  // their box heights turn negative.
  const taken: { box: Box; gap: number }[] = [
    { box: [0, PATH, w, 0], gap: 36 },
    { box: POND, gap: 16 },
    { box: CAR_PARK, gap: 34 },
    ...houses.map(({ footprint }) => ({ box: footprint, gap: 16 })),
    ...doors.map(({ x, y }) => ({ box: [x, y, 0, PATH - y] as Box, gap: 30 })),
  ]
  const isFree = ([x, y, r]: readonly [number, number, number]) =>
    taken.every(({ box: [left, top, width, height], gap }) => {
      const space = r + gap
      return x < left - space || x > left + width + space || y < top - space || y > top + height + space
    })
  const [left, top, width] = CAR_PARK
  // Eleven lines make ten bays, each 40 wide. Two strokes of 56 around a lane of 48 add up to the
  // car park's height of 160.
  const bays = Array.from({ length: 11 }, (_, i) => `M${left + (i * width) / 10} ${top}v56m0 48v56`)
  const ways = [
    `M60 ${PATH}H${w - 60}M${left + width / 2} ${PATH}V${top}`,
    ...doors.map(({ x, y }) => `M${x} ${y}V${PATH}`),
  ]
  // Marks are painted in this order, so the lawn must come first, and roofs cover whatever lies
  // beneath them.
  return [
    rect('lawn', [0, 0, w, h], 0, 60),
    path('way', [0, 640, w, h - 640], ways.join('')),
    ...doors.map(({ x }) => circle('way', x, PATH, 26)),
    rect('way', CAR_PARK, 0, 8),
    path('line', CAR_PARK, bays.join(''), 1),
    path('water', POND, 'M1200 970c140-10 220 30 210 90s-110 80-220 75s-210-25-200-85s90-72 210-80z'),
    ...scatter(330, [0, 0, w, h])
      .filter(isFree)
      .flatMap(([x, y, r]) => plant(x, y, r)),
    ...houses.flatMap(({ record, footprint }) => house(record.fullname, footprint, record.shortname === 'pav')),
  ]
}
