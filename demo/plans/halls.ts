/*
 * Holds fixed drawings for floor areas without desks, built once when the module loads.
 * `officePlan` uses `pavilion` in place of the usual furniture when a floor has no desks, and adds
 * `fillers` by building short name on any floor. All coordinates are absolute floor pixels, so
 * these marks don't move with the wings.
 */
import type { Box } from '../seed/floor-plan'
import { bar, lounge, plant, roundTable, scatter } from './furniture'
import { circle, label, path, rect, type Mark } from './marks'

/** Chairs facing the stage. */
const seats = ([x, y, w, h]: Box): Mark[] =>
  Array.from({ length: Math.floor(w / 66) }, (_, column) =>
    Array.from({ length: Math.floor(h / 34) }, (_, i) => circle('top', x + 66 * column, y + 34 * i, 11, 1)),
  ).flat()

/**
 * Plants about one tree per 15000 square pixels of lawn. A bed of 890 by 105 has 93450, which
 * rounds to 6 trees.
 */
const bed = ([x, y, w, h]: Box): Mark[] => [
  rect('lawn', [x, y, w, h], 0, 30),
  ...scatter(Math.round((w * h) / 15000), [x, y, w, h]).flatMap(([tx, ty, r]) => plant(tx, ty, r)),
]

/** A hall with a stage in the north, a garden under glass in the south. */
export const pavilion: Mark[] = [
  ...[100, 1070].flatMap(x => [...seats([x, 140, 820, 180]), ...seats([x, 410, 820, 290])]),
  rect('top', [1900, 390, 290, 310], 0, 10),
  path('screen', [2176, 430, 10, 230], 'M2176 430v230', 1),
  rect('line', [1940, 600, 40, 50], 1, 6),
  label('Hall', 1000, 330),
  ...([70, 1040, 2040] as const).flatMap(x => {
    // The widths are keyed by the left edges listed above, so a new edge needs a width here too.
    const w = { 70: 890, 1040: 920, 2040: 180 }[x]
    const middle: Box = [x, 1700, w, 310]
    // The middle bed is left out at 1040, because the plain lawn with the water is drawn in that
    // same box and scattered trees would land on the water.
    return [...bed([x, 1515, w, 105]), ...(x === 1040 ? [] : bed(middle)), ...bed([x, 2090, w, 180])]
  }),
  rect('lawn', [1040, 1700, 920, 310], 0, 30),
  path(
    'water',
    [1180, 1730, 620, 250],
    'M1480 1745c180-12 320 30 310 120s-170 112-320 100s-290-20-280-110s150-100 290-110z',
  ),
  ...[1080, 1130, 1880, 1915].flatMap((x, i) => plant(x, 1770 + 55 * i, 26)),
  label('Garden', 1490, 1838),
]

/** Extra furniture for the areas of the smaller buildings that have no desks, by building short name. */
export const fillers: Record<string, Mark[]> = {
  works: [
    ...[1120, 1400].flatMap(x => bar([x, 2160, 220, 80])),
    ...[0, 1, 2].flatMap(i => [
      rect('top', [1680, 2100 + 62 * i, 54, 54], 1, 6),
      rect('line', [1692, 2111 + 62 * i, 32, 32], 2, 4),
    ]),
    label('Workshop', 1480, 2085),
  ],
  bay: [
    ...[100, 500].flatMap(x => [...lounge(x, 2110, 'top'), ...lounge(x, 2224, 'bottom')]),
    ...[180, 340, 500, 660, 820].flatMap(x => roundTable(x, 1840, 4)),
    ...[1120, 1400].flatMap(x => [
      rect('top', [x, 1790, 180, 100], 1, 4),
      path('line', [x, 1790, 180, 100], `M${x + 90} 1782v116M${x} 1840h180`, 1),
    ]),
    ...bar([1130, 2180, 680, 50]),
    label('Café', 500, 1725),
    label('Lounge', 480, 2170),
    label('Games', 1350, 1725),
  ],
}
