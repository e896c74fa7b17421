/*
 * Shows a warm request in a zone that can merely stop its cooling: votes travel to a running fan,
 * the fan stops while the slats turn, and warmer air rises around a pleased occupant. The three
 * scenes follow on from each other, so the end values of one must match the start values of the
 * next: the slats at 45 degrees, the draught at a height of 62 and an opacity of 0.2.
 */
import { h } from 'vue'
import AirInTheRoom from '../building/air-in-the-room.vue'
import Draught from '../building/draught.vue'
import Slat from '../building/slat.vue'
import Vent from '../building/vent.vue'
import type { Composition, Point, StageElement } from '../composition'
import Smile from '../people/smile.vue'
import { fan, message, occupant, route } from './elements'

const cold = occupant('grey', 378, 'cold')
const pleased = occupant('grey', 378, 'pleased')
const wayToTheFan = route('M200 342H125V85H254')
/**
 * The second message's last run takes the first three points, about two thirds of the length, in
 * 3000 instead of 4500 ms, which keeps its speed. The loop of 5940 ms turns the fan by about 1440
 * degrees, four full turns.
 */
const path: Point[] = [
  [236, 342],
  [125, 342],
  [126, 85],
  [316, 85],
]

const coldFan: StageElement = { ...fan, x: 320, y: 72, color: 'var(--cool)' }
const vent: StageElement = { picture: Vent, x: 318.5, y: 72 }
const draught: StageElement = { picture: Draught, x: 317, y: 78 }
/**
 * All three slats share one `turn`, a fixed angle or a list of tweens, so they move in step.
 */
const slats = (turn: StageElement['turn']): StageElement[] =>
  [283, 317, 351].map(x => ({ picture: Slat, x, y: 141, turn }))

/**
 * The vent at rest with the cooling on, in drawing order, for use in a still picture.
 */
export const coldVent = [draught, vent, coldFan, ...slats(0)]

/** Animations for zones without heating, which respond to a warm request by stopping the cooling. */
export const nonCooling = {
  'non-cool1': {
    elements: [
      wayToTheFan,
      message('warm', [0, 4500, path], [4500, 9000, path]),
      message('warm', [1500, 6000, path], [6000, 9000, path.slice(0, 3)]),
      message('warm', [3000, 7500, path], [7500, 12000, path]),
      cold,
      draught,
      vent,
      { ...coldFan, turn: [[0, 8750, 0, -2121]] },
      ...slats(0),
    ],
    end: 8750,
    repeatsFrom: 2810,
    stillTime: 4000,
  },
  'non-cool2': {
    elements: [
      { ...wayToTheFan, opacity: [[3669, 5420, 1, 0]] },
      cold,
      {
        ...draught,
        y: [[2013, 5420, 78, 62, 'easeOutCubic']],
        opacity: [[2013, 5420, 1, 0.2, 'easeOutCubic']],
      },
      vent,
      { ...coldFan, turn: [[0, 2013, 0, 700, 'easeOutQuad']] },
      ...slats([[2013, 5420, 0, 45, 'easeOutCubic']]),
    ],
    end: 5420,
    stillTime: 5420,
  },
  'non-cool3': {
    elements: [
      { picture: () => h(AirInTheRoom, { tone: 'warm' }), y: [[500, 2593, 475, 205, 'easeOutCubic']] },
      pleased,
      { picture: Smile, x: 378, y: 305, scale: [[698, 3750, 0.53, 1, 'easeOutCubic']] },
      { ...draught, y: 62, opacity: [[0, 2630, 0.2, 0, 'easeOutCubic']] },
      vent,
      { ...coldFan, color: undefined },
      ...slats(45),
    ],
    end: 3750,
    stillTime: 3750,
  },
} satisfies Record<string, Composition>
