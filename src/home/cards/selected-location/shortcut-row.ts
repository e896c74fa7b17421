import { RequestStatus } from '../../../base/request-status'
import { useMapEntities } from '../../../data/app/map-entities-store'
import { CurrentFloor } from '../../../data/current/current-floor'
import type { CurrentLocation } from '../../../data/current/current-location'
import { useDesks } from '../../../data/desks-and-rooms/desks-store'
import { useRooms } from '../../../data/desks-and-rooms/rooms-store'
import { CurrentFeature } from '../../../data/features/current-feature'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import type { Shortcut, ShortcutAction } from './shortcuts'

/** The places of the row in display order. A location offers at most one of the actions in `here`. */
const places = ['here', 'temperature', 'lighting', 'work-request', 'directions'] as const
type RowPlace = (typeof places)[number]
const placeOf = (action: ShortcutAction): RowPlace => places.find(place => place === action) ?? 'here'

export interface ShortcutRow {
  location: unknown
  /** A place without a shortcut stays empty, so that no other shortcut moves under the user's finger. */
  cells: { place: RowPlace; shortcut?: Shortcut | undefined; isPending: boolean }[]
}

/** Keeps every place that the `previous` row had at the same location. */
export function layOutShortcuts(
  location: unknown,
  shortcuts: readonly Shortcut[],
  pending: readonly RowPlace[],
  previous?: ShortcutRow,
): ShortcutRow {
  const kept = previous?.location === location ? previous?.cells : undefined
  const cells = places.flatMap(place => {
    const before = kept?.find(cell => cell.place === place)
    const isPending = pending.includes(place) && !before?.shortcut
    const shortcut = isPending ? undefined : shortcuts.find(({ action }) => placeOf(action) === place)
    return shortcut || isPending || before ? [{ place, shortcut, isPending }] : []
  })
  return { location, cells: cells.some(({ shortcut, isPending }) => shortcut || isPending) ? cells : [] }
}

/** The places whose shortcut depends on a live list that is still loading. */
export function getPendingPlaces(location: ReturnType<typeof CurrentLocation.persisted>): RowPlace[] {
  const { zoneIsValid, floorId = '', room, getZoneId } = location
  if (!zoneIsValid || CurrentFeature.get('hideNavigation').hasBuildingAccess()) return []
  const { layers } = useMapEntities()
  const isRoomLoading = !room && !useRooms().settled(floorId)
  const areBookingsLoading = useUserReservationsSubscription().status === RequestStatus.PENDING
  if (layers.room.available && getZoneId('room') !== undefined && (isRoomLoading || areBookingsLoading))
    return ['here', 'work-request']
  const { id = '', hasDesks } = CurrentFloor.get()
  const hasRoomAction = location.isBookableRoom || location.roomOccupancyEnabled || location.myRoomEvents.length > 0
  return layers.desks.available && !hasRoomAction && !hasDesks && !useDesks().settled(id) ? ['here'] : []
}
