import { h } from 'vue'
import type { Person } from '../../../kit/illustrations/people'
import Fan from '../building/fan.vue'
import type { Run, StageElement } from '../composition'
import type { Mood } from '../people/moods'
import Occupant from '../people/occupant.vue'
import DottedRoute from '../things/dotted-route.vue'
import Message from '../things/message.vue'
import type { VoteTone } from '../vote-tones'

export const occupant = (who: Person, x: number, mood?: Mood): StageElement => ({
  picture: () => h(Occupant, { who, mood }),
  x,
  y: 320,
})

export const fan: StageElement = { picture: Fan, x: 281, y: 91 }

export const route = (path: string): StageElement => ({ picture: () => h(DottedRoute, { path }) })

/** A travelling vote icon in the vote's colour. A grey icon would suggest that the vote was rejected. */
export const message = (vote: VoteTone, ...runs: Run[]): StageElement => ({
  picture: () => h(Message, { vote }),
  color: `var(--${vote})`,
  runs,
})
