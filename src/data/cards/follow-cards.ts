import { watch } from 'vue'
import { on } from '../../base/events'
import { useCurrentBuilding } from '../place/current-building-store'
import { useCards } from './cards-store'

/** Cards tell of the place: they change with the building, and when the user moves in it. */
export function followCards() {
  const buildingId = () => useCurrentBuilding().data.id
  watch(buildingId, id => useCards().enterBuilding(id))
  on('whereami.answered', ({ lastBuildingId }) => {
    if (!lastBuildingId) useCards().enterBuilding('')
  })
  on('LocationInfo.userMoved', ({ from }) => {
    // Where they were all along is no move.
    if (buildingId() && from.zoneIsValid !== undefined) void useCards().getSdkCards()
  })
}
