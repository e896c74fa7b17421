import type { Id } from '../../src/base/records/common'
import type { Preferences } from '../../src/base/records/people'
import { personById } from '../seed/people'
import type { World } from '../world'

/** Preferences that differ from the seed, by person id. */
export const createPreferenceChanges = () => new Map<Id, Partial<Preferences>>()

/** A person's current preferences: the seed values with their changes applied. */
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
