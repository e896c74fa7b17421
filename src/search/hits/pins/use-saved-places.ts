import type { Id } from '../../../base/records/common'
import { useService } from '../../../base/services'
import { CurrentFeature } from '../../../data/features/current-feature'
import { useUserInfo } from '../../../data/user/user-info-store'
import { findPin } from './pins'

/** The user's favourite and recent places. Portfolios with a custom user menu show no recent places. */
export function useSavedPlaces() {
  const favorites = useService('FavoritesStore')
  const recentsStore = useService('RecentsStore')
  const recents = () => (CurrentFeature.get('customUserMenu').hasPortfolioAccess() ? [] : recentsStore.entries)
  const fetched = () => favorites.fetched && recentsStore.fetched
  const idsOf = (entries: readonly { locationId: Id }[]) => new Set(entries.map(({ locationId }) => locationId))

  return {
    favorites,
    recents,
    fetched,
    /** Whether the places have loaded, or will not load. */
    settled: () => fetched() || useUserInfo().disableWebsockets,
    ids: () => ({ favoritesIds: idsOf(favorites.entries), recentsIds: idsOf(recents()) }),
    pinOf: (zoneId: Id) =>
      findPin(zoneId, { myDesk: favorites.myDeskEntry, favorites: favorites.entries, recents: recents() }),
  }
}
