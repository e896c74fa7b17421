import { shallowRef } from 'vue'
import type { StatusReply } from '../../base/records/comfort'
import type { LocationInfo } from '../../data/status/location-info'
import { modalizer } from '../../kit/modals/modalizer'
import { texts } from './texts'

type Source = StatusReply['conflict_causing_actions'][number]
type Outcome = 'no conflict' | 'confirmed' | 'declined'

/** What the dialog asks. */
export const messages = shallowRef<typeof texts.opposing | typeof texts.cancelling>(texts.opposing)

let settle: ((outcome: Outcome) => void) | undefined

/** Asks first where a request would oppose what somebody else wished a moment ago. A newer request ends the question. */
export async function startNewAction(source: Source, location: LocationInfo): Promise<Outcome> {
  if (settle) answer('declined')
  if (!location.conflictCausingActions?.includes(source)) return 'no conflict'
  messages.value = source === 'cancel' ? texts.cancelling : texts.opposing
  const outcome = new Promise<Outcome>(resolve => (settle = resolve))
  modalizer('conflictPreventionModal').open()
  return outcome
}

export function answer(outcome: 'confirmed' | 'declined') {
  modalizer('conflictPreventionModal').close()
  settle?.(outcome)
  settle = undefined
}
