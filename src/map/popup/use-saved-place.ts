/*
 * Tells whether the open place is a favourite or the user's workspace, and changes either through
 * the favourites store. All four changes go through `send`, which lets one request run at a time
 * and reports failures in a toast; only additions are confirmed.
 */
import { computed } from 'vue'
import { emit } from '../../base/events'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { ACTIONS } from '../../kit/toasts/toast-service'
import { texts } from './texts'
import { usePopupPlace } from './use-popup-place'

/** Saves and removes the open place as a favourite or as the user's workspace. */
export function useSavedPlace() {
  const favorites = useService('FavoritesStore')
  const search = useService('SearchService')
  const { place, desk, zone, name } = usePopupPlace()
  // Shared by the four functions returned below, so a pending favourite also blocks a workspace
  // change.
  let isPending = false

  // A desk is looked up by its own id, other places by their zone's. Both sides become strings, so
  // 12 matches '12'.
  const favorite = computed(() => {
    const key = String(desk.value?.id ?? zone.value?.zoneID)
    return favorites.entries.find(({ itemId }) => String(itemId) === key)
  })
  const isMyDesk = computed(() => {
    const entry = favorites.myDeskEntry
    return entry !== undefined && isSameId(entry.locationId, zone.value?.zoneID)
  })
  // Needs an open place with a zone.
  const getSpot = () => ({ x: place.value!.at.x, y: place.value!.at.y, locationId: zone.value!.zoneID })

  /** Ignores presses while a request is in flight. The toasts also show if the popup has closed meanwhile. */
  async function send(request: () => Promise<void>, confirmation?: 'desk' | 'favorite') {
    if (isPending) return
    isPending = true
    // Read before the request, because another place may be open by the time it finishes.
    const title = name.value
    try {
      await request()
      if (confirmation) confirmSaved(confirmation, title)
    } catch {
      showErrorToast('favoriteChangeFailed')
    } finally {
      // Runs after a failure too; otherwise one failed request would block all later ones.
      isPending = false
    }
  }

  function confirmSaved(kind: 'desk' | 'favorite', title: string) {
    emit('toast.showToast', {
      id: `${kind}AddConfirmToast`,
      title,
      description: t(kind === 'desk' ? texts.savedAsDesk : texts.savedAsFav),
      buttons: [{ text: t(texts.myLocations), action: ACTIONS.APPROVE }],
      icon: { name: kind, state: 'on' },
      ephemeral: true,
      onClose({ action }) {
        // Closing the toast in another way leaves the search untouched.
        if (action === ACTIONS.APPROVE) void search.setParams({ q: true, term: '', filter: '' }, false)
      },
    })
  }

  return {
    isFavorite: computed(() => favorite.value !== undefined),
    isMyDesk,
    addFavorite: () => send(() => favorites.create(desk.value?.id, getSpot()), 'favorite'),
    // Needs an existing favourite, so offer it only while `isFavorite` is true.
    removeFavorite: () => send(() => favorites.remove(favorite.value!)),
    addMyDesk: () => send(() => favorites.addMyDesk(getSpot()), 'desk'),
    removeMyDesk: () => send(() => favorites.removeMyDesk()),
  }
}
