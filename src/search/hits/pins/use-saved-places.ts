import type { Id } from '../../../base/records/common'
import { useService } from '../../../base/services'
import { CurrentFeature } from '../../../data/features/current-feature'
import { findPin } from './pins'

/** The user's favourite and recent places. Portfolios with a custom user menu show no recent places. */
export function useSavedPlaces() {
  const favorites = useService('FavoritesStore')
  const recentsStore = useService('RecentsStore')
  const recents = () => (CurrentFeature.get('customUserMenu').hasPortfolioAccess() ? [] : recentsStore.entries)
  const idsOf = (entries: readonly { locationId: Id }[]) => new Set(entries.map(({ locationId }) => locationId))

  return {
    favorites,
    recents,
    fetched: () => favorites.fetched && recentsStore.fetched,
    ids: () => ({ favoritesIds: idsOf(favorites.entries), recentsIds: idsOf(recents()) }),
    pinOf: (zoneId: Id) =>
      findPin(zoneId, { myDesk: favorites.myDeskEntry, favorites: favorites.entries, recents: recents() }),
  }
}
