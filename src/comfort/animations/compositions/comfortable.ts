/*
 * Defines two animations for a comfortable occupant: one sends a neutral vote to the fan, the
 * other replaces the fan with a happy face and then rising balloons. The second has an
 * introduction that plays once, up to 10255 ms, and a loop that contains just the balloons'
 * movement. Elements are drawn in array order.
 */
import type { Composition, StageElement, Tween } from '../composition'
import FaceSmile from '../people/face-smile.vue'
import Smile from '../people/smile.vue'
import Balloon from '../things/balloon.vue'
import HappyFace from '../things/happy-face.vue'
import { inTransit, wayToTheFan } from './cooling-and-warming'
import { fan, occupant } from './elements'

const man = { ...occupant('curls', 342), y: 314 }
const leaves: Pick<StageElement, 'opacity'> = { opacity: [[0, 851, 1, 0]] }
/**
 * Takes the height as a list of tweens in order of start time. A tween that starts at 542 after
 * one that ended at -352 moves the balloon from above the stage to below it in one step, so one
 * element serves for several ascents.
 */
const balloon = (color: string, x: number, ...y: Tween[]): StageElement => ({ picture: Balloon, color, x, y })

/**
 * Some tweens run past `end` so that the jump back is not visible: the `--warm` balloon is at
 * about -226 at 15382 ms and at about -227 at 10255 ms. The still frame at 8400 ms shows the
 * balloons just before four of them complete their first rise at 8414 ms.
 */
export const comfortable = {
  'auralo1.2': { elements: inTransit(man, 'neutral'), end: 9000, repeatsFrom: 3000, stillTime: 4000 },
  'auralo-balloons': {
    elements: [
      balloon(
        'var(--cool)',
        144,
        [5414, 8414, 542, 81],
        [8414, 10255, 81, -352],
        [10255, 13255, 542, 81],
        [13255, 15096, 81, -352],
      ),
      balloon(
        'var(--lamp)',
        542,
        [6267, 8414, 467, 6],
        [8414, 9840, 6, -427],
        [10255, 11987, 467, 6],
        [11987, 15750, 6, -427],
      ),
      balloon(
        'var(--warm)',
        497,
        [5780, 8414, 553, 92],
        [8414, 10914, 92, -341],
        [10914, 13548, 553, 92],
        [13548, 16048, 92, -341],
      ),
      balloon('var(--lamp-2)', 77, [5780, 10080, 926, -336], [10080, 15382, 926, -336]),
      balloon(
        '#8c7fd6',
        538,
        [5827, 8414, 614, 153],
        [8414, 10038, 153, -280],
        [10038, 12625, 614, 153],
        [12625, 14249, 153, -280],
      ),
      { ...wayToTheFan, ...leaves },
      man,
      { picture: Smile, x: 342, y: 299, scale: [[4836, 7485, 0.7, 1.05]] },
      {
        picture: HappyFace,
        x: 306,
        y: 85,
        opacity: [
          [851, 1851, 0, 1],
          [3922, 4836, 1, 0],
        ],
      },
      // This smile is white, so it is invisible against the background while the face is hidden.
      { picture: FaceSmile, x: 306, y: 119, scale: [[1273, 3922, 1, 1.75]] },
      { ...fan, ...leaves },
    ],
    end: 15382,
    repeatsFrom: 10255,
    stillTime: 8400,
  },
} satisfies Record<string, Composition>
