import { h } from 'vue'
import type { Person } from '../../../kit/illustrations/people'
import Fan from '../building/fan.vue'
import type { Run, StageElement } from '../composition'
import Occupant from '../people/occupant.vue'
import Dot from '../things/dot.vue'
import DottedRoute from '../things/dotted-route.vue'

export const occupant = (who: Person, x: number, y = 320): StageElement => ({
  picture: () => h(Occupant, { who }),
  x,
  y,
})

export const fan: StageElement = { picture: Fan, x: 281, y: 91 }

export const route = (path: string): StageElement => ({ picture: () => h(DottedRoute, { path }) })

/** Carries a request. */
export const dot = (color: string, ...runs: Run[]): StageElement => ({ picture: Dot, color, runs })

export const smallDot = (...runs: Run[]): StageElement => ({ ...dot('var(--neutral)', ...runs), scale: 0.8 })
