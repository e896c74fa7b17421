import type { Id } from '../../src/base/records/common'
import type { Preferences } from '../../src/base/records/people'
import { personById } from '../seed/people'
import type { World } from '../world'

/** What people have changed about themselves, by their ids. */
export const createPreferenceChanges = () => new Map<Id, Partial<Preferences>>()

/** What somebody tells coworkers, as it is now. */
export function preferencesOf(world: World, personId: Id): Preferences {
  const { weeklyPreference, workspaceShared, ehsResponder, firstAidAssistant } = personById.get(personId)!
  return {
    weeklyPreference: [...weeklyPreference],
    workspaceShared,
    ehsResponder,
    firstAidAssistant,
    selectedNeighborhood: null,
    ...world.of(createPreferenceChanges).get(personId),
  }
}
