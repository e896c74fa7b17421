import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { Id, XY } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import { deepEqual } from '../../base/utils/object-utils'
import { defaultFloorOf, type Floor, type LocationDataBuilding } from '../buildings/location-data'
import type { KnownLocation } from '../status/location-info'

/** Always of one piece: the floor lies in the building, and the zone on the floor. */
export interface Place {
  building?: LocationDataBuilding | undefined
  floor?: Floor | undefined
  zone?: KnownLocation | undefined
}

/** Where nobody chose a floor, the building's first one counts. */
const floorOf = ({ building, floor }: Place): Floor | undefined => floor ?? (building && defaultFloorOf(building))

export interface CurrentLocationRecord {
  building: LocationDataBuilding | undefined
  floorName: string | undefined
  floorId: Id | undefined
  spaceId: Id | null | undefined
  /** The user sits in a zone here; everything below tells of it. */
  zoneIsValid: boolean
  zoneName: string | undefined
  zoneID: Id | undefined
  mode: ZoneMode | undefined
  /** The zones of the other modes at the same spot. */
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

/** Bookings and work requests ask for the room before all else. */
const prioritize = ({ otherModeZones, zoneID }: CurrentLocationRecord) => otherModeZones.room ?? zoneID

interface Places {
  /** Null until the server has said where the user is. */
  real: Place | null
  /** Another floor or building; null while they look at their own place. */
  browsed: Place | null
}

/** Where the user is and what they look at are two facts; whatever else screens read follows from them. */
export const useCurrentLocation = defineStore('currentLocation', () => {
  const places = shallowRef<Readonly<Places>>({ real: null, browsed: null })
  const own = computed(() => places.value.real ?? {})
  const shown = computed(() => places.value.browsed ?? own.value)
  const currentLocation = computed(() => toRecord(shown.value))
  const persistedLocation = computed(() => toRecord(own.value))
  /** What says nothing new tells nobody. */
  function update(change: Partial<Places>) {
    const next = { ...places.value, ...change }
    if (!deepEqual(places.value, next)) places.value = next
  }
  return {
    places,
    shown,
    loaded: computed(() => places.value.real !== null),
    currentLocation,
    /** The user's own place, also while they look at another. */
    persistedLocation,
    persistedLocationFloor: computed(() => floorOf(own.value)),
    prioritizedZoneId: computed(() => prioritize(currentLocation.value)),
    persistedZoneID: computed(() => prioritize(persistedLocation.value)),
    /** The user's own place has a zone of this kind. */
    isModeEnabled: (mode: ZoneMode) =>
      persistedLocation.value.mode === mode || persistedLocation.value.otherModeZones[mode] !== undefined,
    update,
    /** Back to the user's own place. */
    resetPersistedLocation: () => update({ browsed: null }),
  }
})

/** The floor on show. */
export const useCurrentFloor = defineStore('currentFloor', () => {
  const data = computed(() => floorOf(useCurrentLocation().shown))
  return {
    id: computed(() => data.value?.id),
    data,
    loaded: computed(() => data.value !== undefined),
    /** Somewhere on it a vote changes nothing. */
    hasFeedbackZone: computed(
      () => data.value?.allFeedbackOnly || data.value?.locations.air?.some(zone => zone.feedbackOnly) || false,
    ),
  }
})
