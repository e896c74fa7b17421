import type { Occupancy } from '../../base/records/bookings'
import { getDeskStatus, getPlaceStatus, type PlaceStatus } from './place-status'
import type { VacancyAvailability } from './vacancy'
import { isLayerVisible } from './visible-layers'

/** A `Desk` or a `Room`. */
interface Place {
  isBookable: boolean
  availability?: VacancyAvailability | undefined
  occupancy?: Occupancy
}

export interface LocationAvailabilityResult extends Place {
  locationType: 'desk' | 'room' | null
}

/** Decides whether a point on the map is described by its desk or by the room around it. */
export const LocationAvailabilityService = {
  /** Prefers a place with bookings, then the desk. Places on a hidden map layer count only with `force`. */
  getPrioritizedLocationAvailability(
    places: { desk?: Place | undefined; room?: Place | undefined },
    force = false,
  ): LocationAvailabilityResult {
    const desk = force || isLayerVisible('desks') ? places.desk : undefined
    const room = force || isLayerVisible('room') ? places.room : undefined
    const describe = (locationType: 'desk' | 'room', place: Place, availability?: VacancyAvailability) => ({
      locationType,
      availability,
      occupancy: place.occupancy ?? 'disabled',
      isBookable: place.isBookable,
    })

    if (desk?.isBookable && desk.availability) return describe('desk', desk, desk.availability)
    if (room?.availability) return describe('room', room, room.availability)
    if (desk) return describe('desk', desk)
    return room ? describe('room', room) : { locationType: null, isBookable: false }
  },

  getPrioritizedAvailabilityStatus(result: LocationAvailabilityResult): PlaceStatus | undefined {
    const getStatus = result.locationType === 'desk' ? getDeskStatus : getPlaceStatus
    return getStatus(result.availability?.status, result.occupancy ?? 'disabled')
  },
}
