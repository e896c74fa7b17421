/*
 * Decides whether an action may go ahead, asking the user first if the zone's status lists it as
 * conflicting.
 */
import type { StatusReply } from '../../base/records/comfort'
import type { LocationInfo } from '../../data/status/location-info'
import { openDialog } from '../../kit/modals/open-dialog'

type Source = StatusReply['conflict_causing_actions'][number]
type Outcome = 'no conflict' | 'confirmed' | 'declined'

/** Asks for confirmation when the action would oppose somebody else's recent request. */
export async function startNewAction(source: Source, location: LocationInfo): Promise<Outcome> {
  // A location without a list counts as free of conflict.
  if (!location.conflictCausingActions?.includes(source)) return 'no conflict'
  const kind = source === 'cancel' ? 'cancelling' : 'opposing'
  // Closing the dialog without a truthy result counts as declining.
  return (await openDialog('conflictPreventionModal', { kind }, { closeWithPage: true })) ? 'confirmed' : 'declined'
}
