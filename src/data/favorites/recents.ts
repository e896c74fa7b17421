import { looseObject, pipe, transform } from 'valibot'
import { anyRecord, id } from '../../base/parse-reply'
import type { Recent } from '../../base/records/stream'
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

/** The user's recent locations. */
export class RecentsStore extends SavedPlaces<Recent> {
  constructor() {
    super('recent_locations', recent)
  }
}
