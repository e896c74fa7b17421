import { onScopeDispose, watch } from 'vue'
import { useCurrentFloor } from '../../data/location/current-location-store'
import { useMapRequests, type HoursRequest } from '../../data/map-requests/map-requests-store'
import { useSearch } from '../../data/search/search-store'
import { useHoursDraft } from './use-hours-draft'

/**
 * Owns the hours for which the map shows availability: the submitted ones, or else the rest of today. `onChange` runs
 * when the user switches between them, but not when the default hours advance with the current time.
 */
export function useMapHours(onChange: () => void) {
  const search = useSearch()
  const floor = useCurrentFloor()
  const requests = useMapRequests()
  const draft = useHoursDraft()
  if (search.submittedHours) draft.fill(search.submittedHours, search.selectedCoworkers)

  function submit(hasChosenHours = !draft.isDefault) {
    const { day, start, end, coworkers } = draft
    search.updateFutureFilters({ startDate: day, startTime: start, endTime: end, coworkers, hasChosenHours })
    onChange()
  }

  /** Shows today on the map again, and leaves the submitted choice in the chips. */
  function withdraw() {
    if (!search.submittedHours) return
    search.resetFutureFilters()
    onChange()
  }

  function returnToToday() {
    withdraw()
    draft.reset()
  }

  watch(
    () => (search.submittedHours ? undefined : draft.defaultHours),
    hours => hours && search.setSelectedFutureHoursOnMap(hours),
    { immediate: true },
  )
  // Clears the default hours on unmount, so that other screens show the current availability again.
  onScopeDispose(() => search.submittedHours ?? search.resetFutureFilters())

  watch(() => floor.id, returnToToday)

  function isOnThisFloor({ coworker }: HoursRequest) {
    const booking = coworker.bookedDesks?.find(({ id }) => id === coworker.showPinOnDeskWithId)
    return !booking || booking.desk.floorId === floor.id
  }
  watch(
    () => requests.hoursRequest && isOnThisFloor(requests.hoursRequest),
    isReady => {
      if (!isReady) return
      const { start, end, coworker } = requests.hoursRequest!
      requests.hoursRequest = undefined
      draft.fill({ start, end }, [coworker])
      submit(false)
    },
    // 'post' runs this after the floor watcher above, which would otherwise reset the requested hours to today.
    { immediate: true, flush: 'post' },
  )

  return { draft, submit, withdraw, returnToToday }
}
