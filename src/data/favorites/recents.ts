/*
 * Supplies the user's recent locations in two ways: as a live list fed by a websocket
 * subscription, and as a one-off request for a single campus. Both pass every entry through the
 * same schema, which settles on one `locationId` before checking it.
 */
import { looseObject, pipe, transform } from 'valibot'
import { anyRecord, id, listOf, parsePartialReply } from '../../base/parse-reply'
import type { Id } from '../../base/records/common'
import type { Recent } from '../../base/records/stream'
import { websocketService } from '../stream/websocket-service'
import { SavedPlaces } from './saved-places'

declare module '../../base/services' {
  interface ServiceRegistry {
    RecentsStore: RecentsStore
  }
}

/** Some servers name the zone `zoneID`. */
const recent = pipe(
  anyRecord,
  transform(entry => ({ ...entry, locationId: entry['locationId'] || entry['zoneID'] })),
  looseObject({ locationId: id }),
)

/** The user's recent locations within a campus, newest first. */
export async function fetchCampusRecents(campusId: Id): Promise<Recent[]> {
  const params = { campus_id: campusId }
  const { responseMap } = await websocketService.doAction({ action: 'retrieve', dataType: 'recent_locations', params })
  // Unlike the store's entries, these are not merged with zone details or compared with the user's
  // position.
  return parsePartialReply<Recent[]>(listOf(recent), responseMap['entries'])
}

/** The user's recent locations. */
export class RecentsStore extends SavedPlaces<Recent> {
  constructor() {
    super('recent_locations', recent)
  }
}
