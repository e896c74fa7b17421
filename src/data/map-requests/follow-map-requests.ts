import { on } from '../../base/events'
import type { Id } from '../../base/records/common'
import { useMapRequests, type FloorPoint, type HoursRequest } from './map-requests-store'

declare module '../../base/events' {
  interface Events {
    'auraloMap.openRoom': { id: Id }
    'auraloMapCanvas.openAmenity': { id: Id }
    'auraloMap.zoomToLocation': FloorPoint
    viewFutureDateAvailability: HoursRequest

    // The next two events are not stored, so the map receives them only while it is mounted.
    'locationPopup.close': undefined
    /** The message is not yet translated. */
    'LocationSearch.changeLocationError': { message: string }
  }
}

/** Stores the requests that other screens send to the map. */
export function followMapRequests() {
  const store = useMapRequests()
  on('auraloMap.openRoom', ({ id }) => (store.request = { kind: 'room', id }))
  on('auraloMapCanvas.openAmenity', ({ id }) => (store.request = { kind: 'amenity', id }))
  on('auraloMap.zoomToLocation', at => (store.request = { kind: 'zoom', at }))
  on('auraloMap.addCoworkerPin', person => {
    const at = person.prioritizedDesk
    if (at) store.request = { kind: 'coworker', person, at }
  })
  on('viewFutureDateAvailability', hours => (store.hoursRequest = hours))
}
