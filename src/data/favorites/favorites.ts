import { custom, looseObject, pipe, transform } from 'valibot'
import { watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { id, listOf, parsePartialReply, withoutNulls } from '../../base/parse-reply'
import { emit } from '../../base/events'
import type { Id } from '../../base/records/common'
import type { Favorite } from '../../base/records/stream'
import { useCurrentLocation } from '../location/current-location-store'
import type { StreamAction } from '../stream/messages'
import { websocketService } from '../stream/websocket-service'
import { enrichLocationData, SavedPlaces, type SavedPlace } from './saved-places'

declare module '../../base/services' {
  interface ServiceRegistry {
    FavoritesStore: FavoritesStore
  }
}

const FETCH_TIMEOUT = 15_000

const favorite = pipe(
  looseObject({ itemType: custom<Favorite['itemType']>(type => typeof type === 'string'), itemId: id }),
  transform(saved => (saved.itemType === 'location' ? { ...saved, locationId: saved.itemId } : saved)),
)

/** Picks the fields that the server stores; the others are derived by the app. */
const toServer = ({ x, y, locationId, itemType, itemId, name, myDesk }: Partial<Favorite>) =>
  withoutNulls({ x, y, locationId, itemType, itemId, name, myDesk })

const toLocation = (place: SavedPlace) => ({ ...place, itemType: 'location' as const, itemId: place.locationId })

/** Resolves when the server responds. The local list changes only when the server pushes the updated one. */
async function send(action: 'create' | 'update' | 'delete', favorites: readonly Partial<Favorite>[]): Promise<void> {
  const change = (entries: object[]): StreamAction => ({ action, dataType: 'favorites', params: { entries } })
  // The server accepts one entry per message.
  const changes = favorites.map(each => change([toServer(each)]))
  await websocketService.doAction(changes.length ? changes : [change([])])
}

/** Fetches the favourites once. Screens read the live list of `FavoritesStore` instead. */
export async function retrieveFavorites() {
  const { responseMap } = await websocketService.doAction({ action: 'retrieve', dataType: 'favorites' })
  return parsePartialReply<Favorite[]>(listOf(favorite), responseMap['entries']).map(enrichLocationData)
}

/** The user's favourite places and desks. One of them may be marked as "My Desk". */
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
    }, FETCH_TIMEOUT)
  }

  /** Saves the given desk as a favourite, or the zone if `deskId` is omitted. */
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

  /** Removes the given desk, or the zones if `deskId` is omitted, from the favourites at the user's location. */
  async removeCurrentLocationFavorites(deskId?: Id): Promise<void> {
    const shouldRemove = ({ itemType, itemId }: Favorite) => (deskId ? itemId === deskId : itemType === 'location')
    await this.remove(...this.#current.filter(shouldRemove))
  }
}

/** The user's actual position, even while they browse another place. */
function currentSpot(): SavedPlace {
  const { persistedLocation, persistedZoneID } = useCurrentLocation()
  if (!persistedLocation.coordinates || !persistedZoneID) throw new Error("The user's location is unknown")
  return { ...persistedLocation.coordinates, locationId: persistedZoneID }
}
