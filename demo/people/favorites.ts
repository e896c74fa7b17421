import type { Id } from '../../src/base/records/common'
import type { Favorite } from '../../src/base/records/stream'
import { accounts } from '../seed/accounts'
import { personById } from '../seed/people'
import type { Params, Source } from '../stream/source'
import type { World } from '../world'

type Entry = Omit<Favorite, 'id'>
type Favorites = Map<string, Favorite>

const keyOf = ({ itemType, itemId }: Entry) => `${itemType} ${itemId}`

/** Adds a favorite, or merges the entry into an existing one. */
function save(favorites: Favorites, entry: Entry): void {
  // Only one favorite can be "my desk".
  if (entry.myDesk) for (const [key, other] of favorites) favorites.set(key, { ...other, myDesk: false })
  favorites.set(keyOf(entry), { id: `fv-${entry.itemId}`, ...favorites.get(keyOf(entry)), ...entry })
}

/** Favorites by person id. */
const createFavorites = () =>
  new Map<Id, Favorites>(
    accounts.map(({ name, favorites = [] }) => {
      const own: Favorites = new Map()
      for (const entry of favorites) save(own, entry)
      return [`u-${name}`, own]
    }),
  )

const favoritesOf = (world: World, personId: Id): Favorites =>
  world.of(createFavorites).get(personId) ?? new Map<string, Favorite>()

/** The id of the person's "my desk", if they have one. */
export function ownDeskOf(world: World, personId: Id): Id | undefined {
  const favorites = world.of(createFavorites).get(personId)
  if (!favorites) return personById.get(personId)?.ownDeskId
  return [...favorites.values()].find(({ itemType, myDesk }) => itemType === 'desk' && myDesk)?.itemId
}

/** The app sends at most one entry per request. */
const entriesOf = ({ entries }: Params) => entries as Entry[]

/** Stream source for the user's favorite places. */
export const favoriteSource: Source = {
  read: (world, { id }) => ({ entries: [...favoritesOf(world, id).values()] }),
  actions: {
    create: (world, { id }, params) => entriesOf(params).forEach(entry => save(favoritesOf(world, id), entry)),
    update: (world, { id }, params) => entriesOf(params).forEach(entry => save(favoritesOf(world, id), entry)),
    delete: (world, { id }, params) =>
      entriesOf(params).forEach(entry => void favoritesOf(world, id).delete(keyOf(entry))),
  },
}
