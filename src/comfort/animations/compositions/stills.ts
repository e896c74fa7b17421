/*
 * Builds the pictures without movement: colleagues who vote together, occupants with a speech
 * bubble, and a message being sent. They have the same shape as the animations, so the same
 * functions can evaluate them.
 */
import { h } from 'vue'
import type { Person } from '../../../kit/illustrations/people'
import Spinner from '../building/spinner.vue'
import type { Composition, StageElement } from '../composition'
import SpeechBubble from '../people/speech-bubble.vue'
import TwoColleagues from '../people/two-colleagues.vue'
import PaperPlane from '../things/paper-plane.vue'
import type { Tone, VoteTone } from '../vote-tones'
import { coldVent } from './non-cooling'
import { fan, occupant, route } from './elements'

/**
 * With an `end` of 0 and no loop, `timeAt` gives 0 for any elapsed time from 0 on, so the picture
 * stays at its first frame.
 */
const still = (...elements: StageElement[]): Composition => ({ elements, end: 0, stillTime: 0 })

/**
 * The second vote is optional; without it, the second colleague has not voted.
 */
const colleagues = (people: [Person, Person], votes: [Tone, Tone?]): StageElement => ({
  picture: () => h(TwoColleagues, { people, votes }),
  x: 300,
  y: 426,
})
/** Buddy Mode: one colleague has voted and the other has not yet. */
const oneVote = (people: [Person, Person], tone: Tone, ...air: StageElement[]) =>
  still(...air, colleagues(people, [tone]))
/**
 * The spinner copies the fan's position and is drawn over it, in the colour of the shared vote.
 */
const twoVotes = (people: [Person, Person], tone: Tone) =>
  still(colleagues(people, [tone, tone]), fan, { ...fan, picture: Spinner, color: `var(--${tone})` })

const says = (who: Person, vote: VoteTone) =>
  still(occupant(who, 370), { picture: () => h(SpeechBubble, { vote, 'stroke-width': 3 }), x: 206, y: 212, scale: 1.7 })

/**
 * `coldVent` is a list of elements and is therefore spread, while `fan` is a single one.
 */
export const stills = {
  'cool1.5-buddy': oneVote(['curls', 'bun'], 'cool', fan),
  'warm1.5-buddy': oneVote(['beard', 'curls'], 'warm', fan),
  'non-cool1.5-buddy': oneVote(['grey', 'bun'], 'warm', ...coldVent),
  'cool2-buddy': twoVotes(['curls', 'bun'], 'cool'),
  'warm2-buddy': twoVotes(['beard', 'curls'], 'warm'),
  'feedback-warm': says('beard', 'warm'),
  'feedback-cool': says('bun', 'cool'),
  'feedback-auralo': says('curls', 'neutral'),
  'feedback-sending': still(route('M222 280C190 250 120 250 120 200C120 150 200 150 240 120'), occupant('grey', 370), {
    picture: PaperPlane,
    x: 280,
    y: 95,
  }),
} satisfies Record<string, Composition>
