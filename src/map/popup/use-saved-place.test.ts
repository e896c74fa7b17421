/*
 * Checks how the open place is matched with the saved favourites and how a successful save is
 * confirmed. `openZone` replaces the popup's place and the services, then runs the composable
 * without a mounted component.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, ref } from 'vue'
import { servicesKey } from '../../base/services'
import { toastService } from '../../kit/toasts/toast-service'
import { usePopupPlace } from './use-popup-place'
import { useSavedPlace } from './use-saved-place'

vi.mock('./use-popup-place')

const kitchen = { itemType: 'location', itemId: 'kitchen-2', name: 'Kitchen' }

function openZone(zoneID: string, name: string) {
  const place = { place: ref({ at: { x: 1, y: 2 } }), desk: ref(), zone: ref({ zoneID }), name: ref(name) }
  // Must come before `useSavedPlace` runs, because that reads the place once during its setup.
  vi.mocked(usePopupPlace).mockReturnValue(place as never)
  const FavoritesStore = { entries: [kitchen], create: () => Promise.resolve() }
  return createApp({})
    .provide(servicesKey, { FavoritesStore, SearchService: {} } as never)
    .runWithContext(useSavedPlace)
}

test('the "Kitchen" of another floor is not a favourite just because it has the same name', () => {
  // Both zones are called 'Kitchen', so only the ids can tell them apart.
  expect(['kitchen-2', 'kitchen-3'].map(id => openZone(id, 'Kitchen').isFavorite.value)).toEqual([true, false])
})

test('saving a place whose name is too long for a toast title is confirmed with a shortened name', async () => {
  onTestFinished(toastService.listen())
  await openZone('hall', 'x'.repeat(60)).addFavorite()
  // The 60 characters are cut to 54 plus an ellipsis.
  await expect
    .poll(() => toastService.toast)
    .toMatchObject({ id: 'favoriteAddConfirmToast', title: `${'x'.repeat(54)}…` })
})
