/*
 * Builds the three stages of a cooling or warming request: the vote travels to the fan, the
 * building switches over, and the air blows. Each scene function takes the occupant and a tone, so
 * both variants share their timing and differ in where they end. The cool variants loop, while the
 * warm ones play once and hold their last frame.
 */
import { h } from 'vue'
import AirInTheRoom from '../building/air-in-the-room.vue'
import AirStream from '../building/air-stream.vue'
import Haze from '../building/haze.vue'
import Spinner from '../building/spinner.vue'
import type { Composition, Point, Run, StageElement } from '../composition'
import Smile from '../people/smile.vue'
import type { Tone, VoteTone } from '../vote-tones'
import { fan, message, occupant, route } from './elements'

const lady = occupant('bun', 370)
const man = occupant('beard', 346)

/**
 * The dotted line and the points below describe the same way separately, so a change to one needs
 * the same change in the other.
 */
export const wayToTheFan = route('M152 342H83V87H212')
const start: Point = [202, 342]
const lowerCorner: Point = [82.5, 342]
const nearUpperCorner: Point = [82.5, 95]
const upwards: Point[] = [
  [82.5, 87],
  [244, 88],
]
const path = [start, lowerCorner, ...upwards]

/**
 * Each inner list is one message. The second message pauses its path at the upper corner at 9000
 * ms, where the looping scenes end; its last run is needed when playback continues to 12000 ms. In
 * `cool1`, the jump to 3075 ms puts the first message at a height of about 95, where the second
 * one has just been, so the messages swap places unnoticed.
 */
const runs: Run[][] = [
  [
    [0, 4500, path],
    [4500, 9000, path],
  ],
  [
    [1500, 6000, path],
    [6000, 9000, [start, lowerCorner, nearUpperCorner]],
    [9000, 10578, [nearUpperCorner, ...upwards]],
  ],
  [
    [3000, 7500, path],
    [7500, 12000, path],
  ],
]

/** The scene in which the occupant's vote travels to the fan. */
export const inTransit = (who: StageElement, vote: VoteTone): StageElement[] => [
  wayToTheFan,
  ...runs.map(run => message(vote, ...run)),
  who,
  fan,
]

/** The scene in which the building accepts the vote and starts the fan. */
const switchingOver = (who: StageElement, tone: Tone): StageElement[] => [
  who,
  { ...wayToTheFan, opacity: [[0, 2172, 1, 0]] },
  // During one loop the fan and the spinner turn by whole blades and arcs, so the loop is seamless.
  { ...fan, turn: [[5636, 9929, 0, -1013]] },
  {
    ...fan,
    picture: Spinner,
    color: `var(--${tone})`,
    opacity: [[1000, 2172, 0, 1]],
    turn: [[2172, 9929, -210, 1987]],
  },
]

const blowing = (who: StageElement, tone: Tone): StageElement[] => [
  { picture: () => h(AirInTheRoom, { tone }), y: [[0, 2588, 460, 204, 'easeInOutQuad']] },
  { picture: () => h(AirStream, { tone }), x: [[0, 4436, -22, 301]], y: 44, opacity: [[0, 1000, 0, 1]] },
  { picture: Haze, y: 25 },
  who,
  { picture: Smile, x: who.x!, y: 305, scale: [[1090, 2588, 0.59, 1.05]] },
  { ...fan, color: `var(--${tone})`, turn: [[0, 4436, 0, -1728]] },
]

/**
 * The loops match the turning speeds. In the 2542 ms of `cool2` the fan turns by about 600 degrees
 * and the spinner by 720; in the 1848 ms of `cool3` the fan turns by about 720.
 */
export const coolingAndWarming = {
  cool1: { elements: inTransit(lady, 'cool'), end: 9000, repeatsFrom: 3075, stillTime: 4000 },
  cool2: { elements: switchingOver(lady, 'cool'), end: 8178, repeatsFrom: 5636, stillTime: 8000 },
  cool3: { elements: blowing(lady, 'cool'), end: 4436, repeatsFrom: 2588, stillTime: 4000 },
  warm1: { elements: inTransit(man, 'warm'), end: 12000, stillTime: 4000 },
  warm2: { elements: switchingOver(man, 'warm'), end: 9929, stillTime: 8000 },
  warm3: { elements: blowing(man, 'warm'), end: 4436, stillTime: 4000 },
} satisfies Record<string, Composition>
