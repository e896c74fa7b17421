import AirInTheRoom from '../building/air-in-the-room.vue'
import Draught from '../building/draught.vue'
import Slat from '../building/slat.vue'
import Vent from '../building/vent.vue'
import type { Composition, Point, StageElement } from '../composition'
import Smile from '../people/smile.vue'
import ThumbUp from '../people/thumb-up.vue'
import { dot, fan, occupant, route } from './elements'

const man = occupant('grey', 378)
const wayToTheFan = route('M200 342H125V85H254')
const path: Point[] = [
  [236, 342],
  [125, 342],
  [126, 85],
  [316, 85],
]

const coldFan: StageElement = { ...fan, x: 320, y: 72, color: 'var(--cool)' }
const draught: StageElement = { picture: Draught, x: 317, y: 100 }
const vent = (turn: StageElement['turn']): StageElement[] => [
  { picture: Vent, x: 317, y: 141 },
  ...[283, 317, 351].map(x => ({ picture: Slat, x, y: 141, turn })),
]

/** What cannot warm a zone stops cooling it. */
export const nonCooling = {
  'non-cool1': {
    elements: [
      wayToTheFan,
      dot('var(--neutral)', [0, 4500, path], [4500, 9000, path]),
      dot('var(--neutral)', [1500, 6000, path], [6000, 9000, path.slice(0, 3)]),
      dot('var(--neutral)', [3000, 7500, path], [7500, 12000, path]),
      man,
      draught,
      { ...coldFan, turn: [[0, 8750, 0, -2121]] },
      ...vent(0),
    ],
    end: 8750,
    repeatsFrom: 2810,
    telling: 4000,
  },
  'non-cool2': {
    elements: [
      { ...wayToTheFan, opacity: [[3669, 5420, 1, 0]] },
      man,
      { ...draught, y: [[2013, 5420, 100, 62, 'easeOutCubic']] },
      { ...coldFan, turn: [[0, 2013, 0, 700, 'easeOutQuad']] },
      ...vent([[2013, 5420, 0, 45, 'easeOutCubic']]),
    ],
    end: 5420,
    telling: 5420,
  },
  'non-cool3': {
    elements: [
      { picture: AirInTheRoom, color: 'var(--warm)', y: [[500, 2593, 475, 205, 'easeOutCubic']] },
      man,
      { picture: ThumbUp, x: 434, y: 412 },
      { picture: Smile, x: 378, y: 305, scale: [[698, 3750, 0.53, 1, 'easeOutCubic']] },
      { ...draught, y: 62, opacity: [[0, 2630, 1, 0, 'easeOutCubic']] },
      { ...coldFan, color: undefined },
      ...vent(45),
    ],
    end: 3750,
    telling: 3750,
  },
} satisfies Record<string, Composition>
