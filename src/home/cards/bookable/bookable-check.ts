import { watch } from 'vue'
import type { Id } from '../../../base/records/common'
import type { Floor } from '../../../data/buildings/location-data'
import { useDesks } from '../../../data/desks-and-rooms/desks-store'
import { useRooms } from '../../../data/desks-and-rooms/rooms-store'
import { CurrentFeature } from '../../../data/features/current-feature'
import { useCurrentFloor, useCurrentLocation } from '../../../data/location/current-location-store'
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

/** While the check is pending, a placeholder keeps the card's place, so that the cards below it do not jump. */
export function bookableCardState(kind: BookableKind): 'hidden' | 'pending' | 'shown' {
  if (!isEnabled(kind)) return 'hidden'
  const floor = useCurrentFloor().data
  if (!floor) return useCurrentLocation().loaded ? 'hidden' : 'pending'
  const result = useBookableBuildings().get(kind, floor.buildingId)
  if (!result) return 'pending'
  return result === 'some' ? 'shown' : 'hidden'
}

async function searchBuilding(kind: BookableKind, building: Id) {
  const { searchApi } = await import('../../../data/search/search-api')
  const result = await searchApi()?.search({
    filter: kind,
    keyValuePairs: { building, documentType: kinds[kind].documentType },
    assignmentPairs: { hasBooking: 1 },
    hitsPerPage: 1,
  })
  if (!result) return 'failed'
  return result.hits.length ? 'some' : 'none'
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

  async function check(floor: Floor | undefined) {
    if (!floor) return
    const { id, buildingId } = floor
    if (isOnFloor(id)) return results.set(kind, buildingId, 'some')
    // After a failure the card stays hidden, and the next visit searches again.
    if ((results.get(kind, buildingId) ?? 'failed') !== 'failed') return
    const result = await searchBuilding(kind, buildingId).catch(() => 'failed' as const)
    // Another floor's live list may have shown a bookable place in the meantime.
    if (results.get(kind, buildingId) !== 'some') results.set(kind, buildingId, result)
  }
  watch(floorToCheck, check, { immediate: true })
}
