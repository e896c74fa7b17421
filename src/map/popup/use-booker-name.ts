/*
 * Looks up the selected desk's current booking and, if it has a user, asks whether that user
 * shares their workspace before setting the selection's `bookerName`. Each change of place starts
 * a new lookup and makes the one in flight stale.
 */
import { ref, watch } from 'vue'
import { t } from '../../base/translator'
import { findCurrentDeskReservation } from '../../data/availability/bookers'
import { useSearch } from '../../data/search/search-store'
import { getWorkspaceShared } from '../../data/user/preferences'
import { useSelection } from '../floor-map/use-selection'
import { texts } from './texts'

/** Shows the selected desk's booker on the location pin, if they share their workspace. Returns an `isLoading` ref. */
export function useBookerName() {
  const { place, desk, bookerName } = useSelection()
  const search = useSearch()
  const isLoading = ref(false)

  watch(
    place,
    async (_, __, onCleanup) => {
      const date = search.selectedDayOnMap ?? undefined
      const booking = findCurrentDeskReservation(desk.value?.events ?? [], date)
      isLoading.value = Boolean(booking?.userId)
      if (!booking?.userId) return

      let isStale = false
      onCleanup(() => (isStale = true))
      // A user who does not share gives no name, while a failed request gives the undisclosed
      // text.
      const name = await getWorkspaceShared(booking.userId).then(
        isShared => (isShared ? booking.bookedBy : undefined),
        () => t(texts.undisclosed),
      )
      // By now both refs belong to a newer place, whose name and loading state this result must
      // not overwrite.
      if (isStale) return
      bookerName.value = name
      isLoading.value = false
    },
    { immediate: true },
  )
  return isLoading
}
