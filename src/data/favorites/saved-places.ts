import { looseObject, type GenericSchema } from 'valibot'
import { computed, shallowRef } from 'vue'
import { listOf, parseReply } from '../../base/parse-reply'
import type { Id, XY } from '../../base/records/common'
import type { DataType } from '../../base/records/stream'
import { deepEqual } from '../../base/utils/object-utils'
import type { VerboseLocation } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentLocation } from '../location/current-location-store'
import { websocketService } from '../stream/websocket-service'

/** A spot on a floor, as the server keeps it, and its zone. */
export interface SavedPlace extends XY {
  locationId: Id
}

/** What is known of its zone stands beside it. */
type Enriched<T extends SavedPlace> = T &
  Partial<VerboseLocation> & {
    /** The user is there, by zone or to the pixel. */
    isCurrentLocation: boolean
    /** The user is in this room or, where there is no room, in this zone. */
    isCurrentPrioritizedZone: boolean
  }

function enrichLocationData<T extends SavedPlace>(saved: T): Enriched<T> {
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

/** Places of the user that the server keeps, with what the app knows of them and of where the user is now. */
export class SavedPlaces<T extends SavedPlace> {
  readonly #saved = shallowRef<readonly T[]>()
  readonly #entries = computed(() => {
    const saved = this.#saved.value
    const isReady = !saved?.length || (useLocationData().verboseLocationIDHash && useCurrentLocation().loaded)
    return isReady ? saved?.map(enrichLocationData) : undefined
  })

  constructor(
    private readonly dataType: DataType,
    private readonly schema: GenericSchema<unknown, unknown>,
  ) {}

  /** In the server's order. */
  get entries(): readonly Enriched<T>[] {
    return this.#entries.value ?? []
  }

  get fetched(): boolean {
    return this.#entries.value !== undefined
  }

  initialize() {
    const reply = looseObject({ entries: listOf(this.schema) })
    websocketService.subscribe(this.dataType, data => {
      this.#saved.value = parseReply<{ entries: T[] }>(reply, data).entries
    })
  }
}
