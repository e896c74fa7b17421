import { watch } from 'vue'
import type { Id } from '../../../base/records/common'
import { useDesks } from '../../../data/desks-and-rooms/desks-store'
import { useRooms } from '../../../data/desks-and-rooms/rooms-store'
import { CurrentFeature } from '../../../data/features/current-feature'
import { useCurrentFloor } from '../../../data/location/current-location-store'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useUserInfo } from '../../../data/user/user-info-store'
import { useBookableBuildings, type BookableKind } from './bookable-buildings-store'

const kinds = {
  rooms: {
    cardFeature: 'availableRoomsEnabled',
    documentType: 'RoomLocation',
    useLists: useRooms,
    isOnFloor: (floorId: Id) => useRooms().bookableRooms(floorId).length > 0,
  },
  desks: {
    cardFeature: 'availableDesksEnabled',
    documentType: 'desk',
    useLists: useDesks,
    isOnFloor: (floorId: Id) => useDesks().floorHasBookableDesks(floorId),
  },
} as const

const isEnabled = (kind: BookableKind) =>
  !useUserInfo().disableWebsockets &&
  [kind, kinds[kind].cardFeature].every(feature => CurrentFeature.get(feature).hasBuildingAccess())

export const showsBookableCard = (kind: BookableKind): boolean =>
  isEnabled(kind) && useBookableBuildings().get(kind, useCurrentBuilding().data.id) === true

async function searchBuilding(kind: BookableKind, building: Id) {
  const { searchApi } = await import('../../../data/search/search-api')
  const result = await searchApi()?.search({
    filter: kind,
    keyValuePairs: { building, documentType: kinds[kind].documentType },
    assignmentPairs: { hasBooking: 1 },
    hitsPerPage: 1,
  })
  if (result) useBookableBuildings().set(kind, building, result.hits.length > 0)
}

/**
 * Finds out whether the current building has bookable places. The search can return hundreds of kilobytes, so it is sent
 * only if the floor's live list has no such place. Call it during the home page's setup.
 */
export function useBookableCheck(kind: BookableKind) {
  const { useLists, isOnFloor } = kinds[kind]
  const results = useBookableBuildings()
  const floorToCheck = () => {
    const floor = useCurrentFloor().data
    return floor && isEnabled(kind) && useLists().settled(floor.id) ? floor : undefined
  }
  watch(
    floorToCheck,
    floor => {
      if (!floor) return
      if (isOnFloor(floor.id)) results.set(kind, floor.buildingId, true)
      // After a failure the card stays hidden, and the next visit searches again.
      else if (results.get(kind, floor.buildingId) === undefined) searchBuilding(kind, floor.buildingId).catch(() => {})
    },
    { immediate: true },
  )
}
