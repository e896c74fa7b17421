import { on } from '../../base/events'
import { useCards } from './cards-store'

/** Cards tell of the place: they change with the building, and when the user moves in it. */
export function followCards() {
  // The building's own record comes later; nobody needs it here.
  on('whereami.answered', ({ lastBuildingId }) => useCards().enterBuilding(lastBuildingId))
  on('LocationInfo.userMoved', ({ from }) => {
    // Where they were all along is no move.
    if (from.zoneIsValid !== undefined) void useCards().getSdkCards()
  })
}
