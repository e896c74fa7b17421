/*
 * Shows requests that pass through a cloud with turning gears on their way to the fan. `scene`
 * draws the messages before the cloud, sign and gears, so they pass beneath them. Each list of
 * runs is one message; the gear in the middle turns against the other two.
 */
import { h } from 'vue'
import type { Composition, Point, Run, StageElement } from '../composition'
import Bulb from '../things/bulb.vue'
import Cloud from '../things/cloud.vue'
import Gear from '../things/gear.vue'
import Sign from '../things/sign.vue'
import type { Tone } from '../vote-tones'
import { fan, message, occupant, route } from './elements'

const start: Point = [280, 338]
const lowerCorner: Point = [176, 338]
const halfWayUp: Point = [176, 264]
const underTheCloud: Point[] = [
  [176, 82],
  [352, 83],
]
const path = [start, lowerCorner, ...underTheCloud]

/** The scene in which the building processes a request before it reaches the fan. */
const scene = (who: StageElement, vote: Tone, ...dots: Run[][]): StageElement[] => [
  route('M250 338H176V82H290'),
  ...dots.map(runs => message(vote, ...runs)),
  { picture: Cloud, x: 175, y: 78, color: `var(--${vote}-soft)` },
  { picture: () => h(Sign, { of: vote }), x: 108, y: 101, color: `var(--${vote})` },
  { picture: Gear, x: 207.5, y: 63.5, turn: [[0, 9000, 0, 508]] },
  { picture: Gear, x: 193.5, y: 105.5, turn: [[0, 9000, 517, 9]] },
  { picture: Gear, x: 154, y: 84.5, turn: [[0, 9000, 0, 508]] },
  { picture: Bulb, x: 245, y: 108 },
  who,
  { ...fan, x: 351, y: 84 },
]

/**
 * The cool loop lasts 1425 ms, and each message ends it near the place where the one ahead of it
 * began. The second is 178 units along its path at 3075 ms, and the third is about 170 units along
 * at 4500 ms. In the warm scene, the second message rests at the fan from 6000 to 6500 ms before
 * it starts again.
 */
export const learning = {
  'learning-cool': {
    elements: scene(
      occupant('bun', 435),
      'cool',
      [[0, 4500, path]],
      [
        [2000, 3075, [start, lowerCorner, halfWayUp]],
        [3075, 6000, [halfWayUp, ...underTheCloud]],
      ],
      [[3075, 7500, path]],
    ),
    end: 4500,
    repeatsFrom: 3075,
    stillTime: 4000,
  },
  'learning-warm': {
    elements: scene(
      occupant('beard', 425),
      'warm',
      [
        [0, 4500, path],
        [4500, 9000, path],
      ],
      [
        [2000, 6000, path],
        [6500, 10500, path],
      ],
      [
        [3075, 7500, path],
        [7575, 12000, path],
      ],
    ),
    end: 8750,
    repeatsFrom: 3075,
    stillTime: 4000,
  },
} satisfies Record<string, Composition>
