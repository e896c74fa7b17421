import { h } from 'vue'
import type { Composition, Point } from '../composition'
import TwoColleagues from '../people/two-colleagues.vue'
import { fan, route, smallDot } from './elements'

const left: Point[] = [
  [147, 344],
  [39, 344],
  [39, 89],
  [259, 89],
]
const right: Point[] = [
  [453, 344],
  [565, 344],
  [565, 89],
  [317, 89],
]

export const disagreement = {
  conflict: {
    elements: [
      route('M122 344H39V89H212M478 344H565V89H350'),
      ...[left, right].flatMap(path => [0, 2000, 4000, 6000, 8000].map(start => smallDot([start, start + 4000, path]))),
      { picture: () => h(TwoColleagues, { people: ['beard', 'bun'], wishes: ['warm', 'cool'] }), x: 300, y: 412 },
      fan,
    ],
    end: 12000,
    repeatsFrom: 0,
    telling: 5000,
  },
} satisfies Record<string, Composition>
