import { looseObject } from 'valibot'
import { id } from '../../base/parse-reply'
import type { Recent } from '../../base/records/stream'
import { SavedPlaces } from './saved-places'

declare module '../../base/services' {
  interface ServiceRegistry {
    RecentsStore: RecentsStore
  }
}

/** Where the user was lately. */
export class RecentsStore extends SavedPlaces<Recent> {
  constructor() {
    super('recent_locations', looseObject({ locationId: id }))
  }
}
