import { on } from '../../base/events'
import { useCards } from './cards-store'

/** Reloads the cards when the user changes buildings or moves within one, since cards depend on the location. */
export function followCards() {
  // Cards need only the building id, which arrives before the full building record.
  on('whereami.answered', ({ lastBuildingId }) => useCards().enterBuilding(lastBuildingId))
  on('LocationInfo.userMoved', ({ from }) => {
    // The first location after startup is not a move.
    if (from.zoneIsValid !== undefined) void useCards().getSdkCards()
  })
}
