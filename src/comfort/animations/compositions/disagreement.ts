/*
 * Shows two colleagues who send opposite votes to one fan, warm from the left and cool from the
 * right, in pairs that start every 2 seconds.
 */
import { h } from 'vue'
import type { Composition, Point } from '../composition'
import TwoColleagues from '../people/two-colleagues.vue'
import { fan, message, route } from './elements'

const left: Point[] = [
  [100, 344],
  [39, 344],
  [39, 89],
  [259, 89],
]
const right: Point[] = [
  [500, 344],
  [565, 344],
  [565, 89],
  [317, 89],
]

/**
 * The last pair starts at 8000 ms and arrives at 12000 ms, so nothing is under way when the loop
 * restarts. The right path is longer, 568 units against 536, but takes the same time, so both
 * votes arrive together.
 */
export const disagreement = {
  conflict: {
    elements: [
      route('M104 344H39V89H212M496 344H565V89H350'),
      ...[0, 2000, 4000, 6000, 8000].flatMap(start => [
        { ...message('warm', [start, start + 4000, left]), scale: 0.8 },
        { ...message('cool', [start, start + 4000, right]), scale: 0.8 },
      ]),
      { picture: () => h(TwoColleagues, { people: ['beard', 'bun'], votes: ['warm', 'cool'] }), x: 300, y: 426 },
      fan,
    ],
    end: 12000,
    repeatsFrom: 0,
    stillTime: 5000,
  },
} satisfies Record<string, Composition>
