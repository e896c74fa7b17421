/*
 * Shows why the building does not act on a request: it is closed for the night, its connection is
 * unplugged, or the fan is broken. Dots travel from the cloud along fixed points, and later
 * elements are drawn over them.
 */
import BrokenFan from '../building/broken-fan.vue'
import Building from '../building/building.vue'
import Cable from '../building/cable.vue'
import Plug from '../building/plug.vue'
import Socket from '../building/socket.vue'
import Spark from '../building/spark.vue'
import type { Composition, Point, Run, StageElement, Tween } from '../composition'
import Cloud from '../things/cloud.vue'
import Dot from '../things/dot.vue'
import NightSign from '../things/night-sign.vue'
import { fan, route } from './elements'

const cloud = { picture: Cloud, color: 'var(--band)' }
const dot = (...runs: Run[]): StageElement => ({ picture: Dot, runs })

/** Along the cable, from the cloud to the plug. */
const there: Point[] = [
  [159, 165],
  [159, 205],
  [153, 220],
  [138, 228],
  [108, 236],
  [93, 245],
  [87, 262],
  [91, 279],
  [104, 291],
  [125, 295],
  [255, 295],
]
/**
 * `reverse` changes an array in place, so it works on a copy and leaves `there` intact.
 */
const back = [...there].reverse()
const thereAndBack = (start: number): Run[] => [
  [start, start + 2500, there],
  [start + 2500, start + 5000, back],
]

/**
 * Appears within 17 ms, stays until 750 ms and is gone after 844 ms. Successive starts must lie
 * further apart than that, in ascending order, because the latest tween that has started sets the
 * value.
 */
const flash = (start: number): Tween[] => [
  [start, start + 17, 0, 1],
  [start + 750, start + 844, 1, 0],
]
const flashes = [2500, 4500, 6638, 8638, 10750, 12750, 14888, 16888, 19116]
const gap = { picture: Spark, x: 308, y: 295 }

const hub = { x: 293, y: 106 }
/**
 * Dots wait at the first point until their run starts and rest at the last one afterwards.
 */
const toTheFan: Point[] = [
  [175, 203],
  [175, 291],
  [392, 291],
]

/**
 * In `building-not-responding` the two dots are half a trip apart, and the loop of 12500 ms is two
 * and a half trips of 5000 ms. At the jump they swap roles: one is at the cloud, the other at the
 * plug. The socket leaps away at 2500 ms, when the first dot reaches the plug, and the still frame
 * at 3000 ms catches the first spark. In `failure` the loop starts at 5250 ms, after the broken
 * fan has fully appeared.
 */
export const faults = {
  afterhours: {
    elements: [
      {
        ...hub,
        picture: NightSign,
        turn: [
          [0, 1500, 16, -7, 'easeInOutQuad'],
          [1500, 3000, -7, 16, 'easeInOutQuad'],
        ],
      },
      { ...fan, ...hub },
    ],
    end: 3000,
    repeatsFrom: 0,
    stillTime: 1000,
  },
  'building-not-responding': {
    elements: [
      { picture: Cable },
      dot(...[0, 5000, 10000, 15000].flatMap(thereAndBack)),
      dot(...[2500, 7500, 12500, 17500].flatMap(thereAndBack)),
      { picture: Plug, x: 268, y: 295 },
      { picture: Socket, x: [[2500, 2500, 268, 335]], y: 295 },
      { ...cloud, x: 154, y: 124 },
      { picture: Building, x: 392, y: 143 },
      { ...gap, color: 'var(--warm)', opacity: flashes.flatMap(flash) },
      { ...gap, color: 'var(--lamp-2)', opacity: flashes.flatMap(start => flash(start + 1000)) },
    ],
    end: 20000,
    repeatsFrom: 7500,
    stillTime: 3000,
  },
  failure: {
    elements: [
      route('M175 230V291H360'),
      ...[0, 1250, 2500, 5250, 6500, 7750].map(start => dot([start, start + 2500, toTheFan])),
      { ...cloud, x: 172, y: 166 },
      { ...fan, x: 431, y: 293 },
      { picture: BrokenFan, x: 431, y: 293, opacity: [[3710, 5000, 0, 1]] },
    ],
    end: 10673,
    repeatsFrom: 5250,
    stillTime: 9000,
  },
} satisfies Record<string, Composition>
