/*
 * Holds the loaded buildings and derives from them the indexes by which floors, zones and
 * amenities are looked up. The functions in `load-location-data.ts` wrap their requests in
 * `duringRequest`, which drives the status, and then pass normalized data to `replaceBuilding` or
 * `replaceRelated`. Both also feed the zone index, which outlives a change of building.
 */
import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import type { Id, XY } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import { indexBy, type Index } from '../../base/utils/object-utils'
import {
  toVerboseLocations,
  type Floor,
  type LocationDataBuilding,
  type VerboseLocation,
  type Zone,
} from './location-data'
import type { CampusBuilding } from './location-data-api'
import { isInside } from './zone-shape'

/** Buildings with their floors and zones: the one loaded last and, once fetched, the others on its campus. */
export const useLocationData = defineStore('locationData', () => {
  // Shallow refs react only when the whole value is replaced. Changing a building in place would
  // not update the indexes computed from it.
  const building = shallowRef<LocationDataBuilding>()
  const related = shallowRef<readonly LocationDataBuilding[]>([])
  /** The map modes that the building loaded last supports. */
  const visibleModes = shallowRef<readonly string[]>([])
  // Null until the names have been requested; an empty list can also mean that the request failed.
  const buildingsInCampus = shallowRef<readonly CampusBuilding[] | null>(null)
  const verboseLocationIDHash = shallowRef<Index<VerboseLocation> | null>(null)
  // A count and not a flag, because building and campus requests can overlap: if one of two ends,
  // 1 is left and the status stays pending.
  const requests = ref(0)
  const hasSettled = ref(false)

  // The building loaded last can also be among the related ones. Indexing by id lists it once.
  const buildings = computed(() => indexBy([...related.value, ...(building.value ? [building.value] : [])], b => b.id))
  // Covers only the building loaded last. The zones and amenities below build on it, so they leave
  // out the related buildings too.
  const floors = computed(() => indexBy(building.value?.floors ?? [], floor => floor.id))
  const onFloors = <T>(items: (floor: Floor) => readonly T[]) => Object.values(floors.value).flatMap(items)
  const locations = computed(() =>
    indexBy(
      onFloors(floor => Object.values(floor.locationHash)),
      zone => zone.zoneID,
    ),
  )
  const amenities = computed(() =>
    indexBy(
      onFloors(floor => floor.amenities),
      amenity => amenity.id,
    ),
  )

  const findBuilding = (id: Id): LocationDataBuilding | undefined => buildings.value[id]
  const findFloor = (id: Id): Floor | undefined => floors.value[id]
  const configOf = (building: LocationDataBuilding | undefined) =>
    building?.spaceConfigs.find(config => config.name === 'indoor_position_config')?.client

  // A running request takes precedence, so a refresh turns the status from responded back to
  // pending.
  const status = computed(() => {
    if (requests.value) return RequestStatus.PENDING
    return hasSettled.value ? RequestStatus.RESPONDED : RequestStatus.UNINITIALIZED
  })

  /** Adds to the zone index and never removes from it, because favorites can refer to zones in any building. */
  function cacheBuildings(buildings: readonly LocationDataBuilding[]) {
    const known = Object.values(verboseLocationIDHash.value ?? {})
    // Assigns a new index, since the shallow ref would not notice additions to the old one.
    verboseLocationIDHash.value = indexBy(
      [...known, ...buildings.flatMap(toVerboseLocations)],
      ({ location }) => location.zoneID,
    )
  }

  return {
    status,
    showLoading: computed(() => requests.value > 0),
    locationDataLoaded: computed(() => status.value === RequestStatus.RESPONDED),
    building,
    buildings,
    buildingsInCampus,
    floors,
    locations,
    amenities,
    verboseLocationIDHash,
    // False for every mode until a building has been loaded.
    isModeAvailable: (mode: string) => visibleModes.value.includes(mode),

    findBuilding,
    findBuildingByShortname: (shortname: string) =>
      Object.values(buildings.value).find(building => building.shortname === shortname),
    findFloor,
    // Finds zones of the building loaded last. For those of other buildings, use
    // `verboseLocationIDHash`.
    find: (zoneId: Id): Zone | undefined => locations.value[zoneId],
    findAmenity: ({ id }: { id: Id }) => amenities.value[id],
    /** The zone in which a desk stands. */
    findZoneForDesk: (desk: XY & { floorId: Id }, floor = findFloor(desk.floorId)) =>
      Object.values(floor?.locationHash ?? {}).find(zone => zone.shape && isInside(desk, zone.shape)),

    /** The building's indoor positioning configuration, falling back to that of its campus. */
    firstIndoorPositionSpaceConfig(id: Id) {
      const building = findBuilding(id)
      return configOf(building) ?? configOf(findBuilding(building?.campusBuildingId ?? ''))
    },

    // The modes belong to this building, so both are replaced together. The related buildings stay
    // as they are.
    replaceBuilding(data: LocationDataBuilding, modes: readonly string[]) {
      building.value = data
      visibleModes.value = modes
      cacheBuildings([data])
    },
    // Replaces the whole list but leaves `building` and its modes alone, so a late campus response
    // does not switch the building.
    replaceRelated(data: readonly LocationDataBuilding[]) {
      related.value = data
      cacheBuildings(data)
    },
    /** Keeps the store's status pending, and so loading indicators visible, until the request settles. */
    async duringRequest<T>(request: Promise<T>): Promise<T> {
      requests.value++
      try {
        return await request
      } finally {
        requests.value--
        // Set after a failure too, so the status `RESPONDED` does not prove that there is a
        // building. The rejection still reaches the caller.
        hasSettled.value = true
      }
    },
  }
})
