import type { DeskReservation } from '../../base/records/bookings'
import type { Favorite, Recent } from '../../base/records/stream'
import type { VerboseLocation } from '../../data/buildings/location-data'
import type { Hit } from '../hits/hit'

type Entry<T> = T & Partial<VerboseLocation>

const MAX_RECENTS = 3
const documentTypes = { air: 'AirLocation', light: 'LightLocation', room: 'RoomLocation' } as const

/** Undefined while the entry's zone is not known, because its building has not been loaded. */
function entryToHitItem(entry: Entry<Favorite | Recent>): Hit | undefined {
  const { location, floor, building } = entry
  if (!location || !floor || !building) return undefined
  return {
    id: entry.locationId,
    hitType: location.mode === 'room' ? 'room' : 'location',
    documentType: documentTypes[location.mode],
    visname: ('name' in entry && entry.name) || location.zoneName,
    building: building.id,
    buildingName: building.fullname,
    buildingShortname: building.shortname,
    floor: floor.id,
    floorName: floor.name,
    hasAir: location.mode === 'air' ? 1 : 0,
    hasLight: location.mode === 'light' ? 1 : 0,
    hasBooking: location.isBookable ? 1 : 0,
    entry,
  }
}

export const toFavoriteHits = (favorites: readonly Entry<Favorite>[]): Hit[] =>
  favorites.flatMap(entry => entryToHitItem(entry) ?? [])

/** The latest places other than the current one. A place whose zone is not known shows the names saved with it. */
export const toRecentHits = (recents: readonly Entry<Recent & { isCurrentLocation: boolean }>[]): Hit[] =>
  recents
    .filter(({ isCurrentLocation }) => !isCurrentLocation)
    .slice(0, MAX_RECENTS)
    .map(
      entry =>
        entryToHitItem(entry) ?? {
          id: entry.locationId,
          hitType: 'location',
          visname: entry.zoneName,
          buildingName: entry.buildingFullName,
          buildingShortname: entry.buildingShortName,
          floorName: entry.floorName,
          entry,
        },
    )

/** The row of a booked desk, without its search hit. */
export const toDeskHit = ({ desk: { floorId, ...desk } }: DeskReservation): Hit => ({
  ...desk,
  hitType: 'desk',
  floor: floorId,
})
