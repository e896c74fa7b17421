import { looseObject, pipe, string, transform } from 'valibot'
import { watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { id } from '../../base/parse-reply'
import { emit } from '../../base/events'
import type { Id } from '../../base/records/common'
import type { Favorite } from '../../base/records/stream'
import { useCurrentLocation } from '../location/current-location-store'
import type { StreamAction } from '../stream/messages'
import { websocketService } from '../stream/websocket-service'
import { SavedPlaces, type SavedPlace } from './saved-places'

declare module '../../base/services' {
  interface ServiceRegistry {
    FavoritesStore: FavoritesStore
  }
}

const PATIENCE = 15_000

const favorite = pipe(
  looseObject({ itemType: string(), itemId: id }),
  transform(saved => (saved.itemType === 'location' ? { ...saved, locationId: saved.itemId } : saved)),
)

/** What the server keeps of a favourite; the rest is the app's own. */
const toServer = ({ x, y, locationId, itemType, itemId, name, myDesk }: Partial<Favorite>) => ({
  x,
  y,
  locationId,
  itemType,
  itemId,
  name,
  myDesk,
})

const toLocation = (place: SavedPlace) => ({ ...place, itemType: 'location' as const, itemId: place.locationId })

/** Settles when the server has answered; the list changes when the server sends it anew. */
async function send(action: 'create' | 'update' | 'delete', favorites: readonly Partial<Favorite>[]): Promise<void> {
  const change = (entries: object[]): StreamAction => ({ action, dataType: 'favorites', params: { entries } })
  // The server takes one entry a message.
  const changes = favorites.map(each => change([toServer(each)]))
  await websocketService.doAction(changes.length ? changes : [change([])])
}

/** The places and desks that the user keeps at hand; one of them may be their own desk. */
export class FavoritesStore extends SavedPlaces<Favorite> {
  constructor() {
    super('favorites', favorite)
  }

  get myDeskEntry() {
    return this.entries.filter(({ myDesk }) => myDesk).at(-1)
  }
  get canAddDesk() {
    return !this.myDeskEntry
  }
  get #current() {
    return this.entries.filter(entry => entry.isCurrentLocation || entry.isCurrentPrioritizedZone)
  }
  get currentIsFavorite() {
    return this.#current.length > 0
  }
  get currentIsMyDesk() {
    return this.#current.at(-1)?.myDesk ?? false
  }
  get currentLocationType(): 'My Desk' | 'Favorite' | undefined {
    if (!this.currentIsFavorite) return undefined
    return this.currentIsMyDesk ? 'My Desk' : 'Favorite'
  }

  override initialize() {
    super.initialize()
    watch(
      [() => this.fetched, () => !this.canAddDesk, () => this.entries.length],
      ([fetched, hasMyDesk, count]) =>
        fetched &&
        emit('tracker.updateUserProperties', {
          'Has My Desk': hasMyDesk,
          'Number of Favorites': count - Number(hasMyDesk),
        }),
    )
    setTimeout(() => {
      if (this.fetched) return
      trackEvent('Error', {
        'Error Name': 'Websockets: Favorites Not Fetched',
        'Error Message': 'No Favorites were fetched after 15 seconds',
      })
    }, PATIENCE)
  }

  /** Saves a desk or, without one, the zone. */
  async create(deskId?: Id, place = currentSpot()): Promise<void> {
    await send('create', [deskId ? { ...place, itemType: 'desk', itemId: deskId } : toLocation(place)])
  }

  async addMyDesk(place = currentSpot()): Promise<void> {
    const location = toLocation(place)
    const isSaved = this.entries.some(({ itemType, itemId }) => itemType === 'location' && itemId === location.itemId)
    if (!isSaved) await send('create', [location])
    await send('update', [{ ...location, myDesk: true }])
  }

  async rename(favorite: Favorite, name: string): Promise<void> {
    await send('update', [{ ...favorite, name }])
  }

  async remove(...favorites: Partial<Favorite>[]): Promise<void> {
    await send('delete', favorites)
  }

  async removeMyDesk(): Promise<void> {
    if (this.myDeskEntry) await this.remove(this.myDeskEntry)
  }

  async removeAll(): Promise<void> {
    await this.remove(...this.entries)
  }

  /** The desk or, without one, the zones where the user is. */
  async removeCurrentLocationFavorites(deskId?: Id): Promise<void> {
    const isMeant = ({ itemType, itemId }: Favorite) => (deskId ? itemId === deskId : itemType === 'location')
    await this.remove(...this.#current.filter(isMeant))
  }
}

/** Where the user is, also while they look at another place. */
function currentSpot(): SavedPlace {
  const { persistedLocation, persistedZoneID } = useCurrentLocation()
  if (!persistedLocation.coordinates || !persistedZoneID) throw new Error('Nobody knows where the user is')
  return { ...persistedLocation.coordinates, locationId: persistedZoneID }
}
