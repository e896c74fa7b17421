import { computed, shallowRef } from 'vue'
import { listOf, parsePartialReply, type PartialSchema } from '../../base/parse-reply'
import type { Id, XY } from '../../base/records/common'
import type { DataType } from '../../base/records/stream'
import { deepEqual } from '../../base/utils/object-utils'
import type { VerboseLocation } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentLocation } from '../location/current-location-store'
import { websocketService } from '../stream/websocket-service'

/** A position on a floor and its zone id, as stored by the server. */
export interface SavedPlace extends XY {
  locationId: Id
}

/** A saved place merged with its zone's details, where those are loaded. */
type Enriched<T extends SavedPlace> = T &
  Partial<VerboseLocation> & {
    /** The place matches the user's zone or exact coordinates. */
    isCurrentLocation: boolean
    /** The place is the user's room, or their zone if they are not in a room. */
    isCurrentPrioritizedZone: boolean
  }

export function enrichLocationData<T extends SavedPlace>(saved: T): Enriched<T> {
  const { persistedLocation: here, persistedZoneID } = useCurrentLocation()
  const known = useLocationData().verboseLocationIDHash?.[saved.locationId]
  const isSameZone = known?.location.mode === here.mode && saved.locationId === here.zoneID
  const isSameSpot =
    known?.building.shortname === here.building?.shortname &&
    known?.floor.name === here.floorName &&
    deepEqual({ x: saved.x, y: saved.y }, here.coordinates)
  return {
    ...saved,
    ...known,
    isCurrentLocation: here.zoneIsValid && known !== undefined && (isSameZone || isSameSpot),
    isCurrentPrioritizedZone: saved.locationId === persistedZoneID,
  }
}

/** A live list of the user's saved places, enriched with zone details and compared with the user's location. */
export class SavedPlaces<T extends SavedPlace> {
  readonly #saved = shallowRef<readonly T[]>()
  readonly #entries = computed(() => {
    const saved = this.#saved.value
    const isReady = !saved?.length || (useLocationData().verboseLocationIDHash && useCurrentLocation().loaded)
    return isReady ? saved?.map(enrichLocationData) : undefined
  })

  constructor(
    private readonly dataType: DataType,
    private readonly schema: PartialSchema<T>,
  ) {}

  /** In the server's order. */
  get entries(): readonly Enriched<T>[] {
    return this.#entries.value ?? []
  }

  get fetched(): boolean {
    return this.#entries.value !== undefined
  }

  initialize() {
    websocketService.subscribe(this.dataType, data => {
      this.#saved.value = parsePartialReply<T[]>(listOf(this.schema), data['entries'])
    })
  }
}
