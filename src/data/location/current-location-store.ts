import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { Id, XY } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import { deepEqual } from '../../base/utils/object-utils'
import { defaultFloorOf, type Floor, type LocationDataBuilding } from '../buildings/location-data'
import type { KnownLocation } from '../status/location-info'

/** Always consistent: the floor belongs to the building, and the zone to the floor. */
export interface Place {
  building?: LocationDataBuilding | undefined
  floor?: Floor | undefined
  zone?: KnownLocation | undefined
}

/** Falls back to the building's default floor if none is selected. */
const floorOf = ({ building, floor }: Place): Floor | undefined => floor ?? (building && defaultFloorOf(building))

export interface CurrentLocationRecord {
  building: LocationDataBuilding | undefined
  floorName: string | undefined
  floorId: Id | undefined
  spaceId: Id | null | undefined
  /** Whether this place has a zone. The fields below describe that zone. */
  zoneIsValid: boolean
  zoneName: string | undefined
  zoneID: Id | undefined
  mode: ZoneMode | undefined
  /** The zones that overlap this one, by their mode: for an air zone, its room and its light zone. */
  otherModeZones: Partial<Record<ZoneMode, Id>>
  coordinates: XY | undefined
  feedbackOnly: boolean
}

function toRecord({ building, floor, zone }: Place): CurrentLocationRecord {
  return {
    building,
    floorName: floor?.name ?? zone?.floorName,
    floorId: floor?.id ?? zone?.floorId,
    spaceId: floor?.space_id,
    zoneIsValid: zone !== undefined,
    zoneName: zone?.zoneName,
    zoneID: zone?.zoneID,
    mode: zone?.mode,
    otherModeZones: zone?.otherModeZones ?? {},
    coordinates: zone?.coordinates,
    feedbackOnly: zone?.feedbackOnly ?? false,
  }
}

/** Prefers the room over the zone, as bookings and work requests require. */
const prioritize = ({ otherModeZones, zoneID }: CurrentLocationRecord) => otherModeZones.room ?? zoneID

interface Places {
  /** Where the user actually is; null until the server has reported it. */
  real: Place | null
  /** The floor or building that the user is browsing; null while they view their own location. */
  browsed: Place | null
}

/** Holds where the user is and which place they are browsing. All other values are derived from these two. */
export const useCurrentLocation = defineStore('currentLocation', () => {
  const places = shallowRef<Readonly<Places>>({ real: null, browsed: null })
  const own = computed(() => places.value.real ?? {})
  const shown = computed(() => places.value.browsed ?? own.value)
  const currentLocation = computed(() => toRecord(shown.value))
  const persistedLocation = computed(() => toRecord(own.value))
  /** Skips an update that changes nothing, so that watchers do not fire. */
  function update(change: Partial<Places>) {
    const next = { ...places.value, ...change }
    if (!deepEqual(places.value, next)) places.value = next
  }
  return {
    places,
    shown,
    loaded: computed(() => places.value.real !== null),
    currentLocation,
    /** The user's actual location, even while they browse another place. */
    persistedLocation,
    persistedLocationFloor: computed(() => floorOf(own.value)),
    prioritizedZoneId: computed(() => prioritize(currentLocation.value)),
    persistedZoneID: computed(() => prioritize(persistedLocation.value)),
    /** Whether the user's actual location has a zone of this mode. */
    isModeEnabled: (mode: ZoneMode) =>
      persistedLocation.value.mode === mode || persistedLocation.value.otherModeZones[mode] !== undefined,
    update,
    /** Stops browsing and returns to the user's actual location. */
    resetPersistedLocation: () => update({ browsed: null }),
  }
})

/** The floor being displayed. */
export const useCurrentFloor = defineStore('currentFloor', () => {
  const data = computed(() => floorOf(useCurrentLocation().shown))
  return {
    id: computed(() => data.value?.id),
    data,
    loaded: computed(() => data.value !== undefined),
    /** Whether the floor has a feedback-only zone, where votes do not change the temperature. */
    hasFeedbackZone: computed(
      () => data.value?.allFeedbackOnly || data.value?.locations.air?.some(zone => zone.feedbackOnly) || false,
    ),
  }
})
