import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { Id, XY } from '../../base/records/common'
import type { PinnedCoworker } from '../../base/records/search'
import type { TimeRange } from '../../base/time/time-utils'
import type { UserInfo } from '../people/person'

export type FloorPoint = XY & { floorId: Id }

/** Something that another screen wants the map to show. */
export type MapRequest =
  | { kind: 'room'; id: Id }
  | { kind: 'amenity'; id: Id }
  | { kind: 'zoom'; at: FloorPoint }
  | { kind: 'coworker'; person: UserInfo; at: FloorPoint }

/** Asks the map's date bar to select a coworker and the hours of their booking. */
export type HoursRequest = TimeRange & { coworker: PinnedCoworker }

/** The hours for which a desk was searched, and whose popup is about to open. */
export interface SearchedDesk {
  deskId: Id
  hours: TimeRange
}

/**
 * The newest request to the map. The map's code may not be loaded when a request is made, so the request waits here
 * until the map displays its floor. The map clears a request when it carries it out.
 */
export const useMapRequests = defineStore('mapRequests', () => ({
  request: shallowRef<MapRequest>(),
  hoursRequest: shallowRef<HoursRequest>(),
  /** The popup takes it when it opens. */
  searchedDesk: shallowRef<SearchedDesk>(),
}))
