import { defineStore } from 'pinia'
import { computed, reactive, ref, toRefs } from 'vue'
import type { Id, Ms, Sec } from '../../base/records/common'
import { safeLocalStorage } from '../../base/storage'
import { RESET_PARAMS, searchParamNames, type SearchFilter, type SearchParams } from './search-params'

const SELECTED_COWORKER = 'selected_coworker_id'

/** What narrows a search beyond its filter; a member that is missing is not set. */
export interface Subfilters {
  /** Empty = none chosen, "All" = every floor. */
  floorSelected: Id
  capacity: 'All' | { min?: number; max?: number }
  /** An id, or "All". */
  neighborhood: Id
  onlyUsersWithReservations: boolean
  onlyEhsResponders: boolean
  onlyFirstAidAssistants: boolean
  country?: string
  city?: string
  /** The hours for which a room or desk is wanted; "anytime" where the user chose no time but a day. */
  startTime?: Sec | null
  endTime?: Sec | null
  startTimeAnytime?: boolean
  endTimeAnytime?: boolean
  /** The hours in which people have to have a desk. */
  bookedDesksStartTime?: Ms | null
  bookedDesksEndTime?: Ms | null
}
const DEFAULT_SUBFILTERS: Readonly<Subfilters> = Object.freeze({
  floorSelected: '',
  capacity: 'All',
  neighborhood: 'All',
  onlyUsersWithReservations: false,
  onlyEhsResponders: false,
  onlyFirstAidAssistants: false,
})

interface Hours {
  start: Ms | null
  end: Ms | null
}

interface FutureFilters {
  startDate: string
  startTime: Ms | null
  endTime: Ms | null
  coworkers: { id: Id }[]
}

/** What the search panel shares with the map and the booking pages. */
export const useSearch = defineStore('search', () => {
  /** Follows the address after every change of screen. */
  const params = ref<SearchParams>({ ...RESET_PARAMS })
  const subfilters = ref<Subfilters>({ ...DEFAULT_SUBFILTERS })
  const selectedCoworkerID = ref((safeLocalStorage.get(SELECTED_COWORKER) as Id | undefined) ?? null)
  const selectedCoworkers = ref<{ id: Id }[]>([])
  const map = reactive({
    selectedDeskOnMap: null as Id | null,
    showFutureDateLabel: true,
    showAvailabilityForCoworkers: false,
    selectedFutureDayOnMap: '',
    selectedFutureHoursOnMap: { start: null, end: null } as Hours,
  })
  /** The day last chosen on the map, as its pages hand it on. */
  const dayOnMap = ref<Ms | null>(null)
  const selectionType = ref<'search' | 'directions'>('search')

  const hasFilter = (filter: string) => params.value.filter.toLowerCase() === filter.toLowerCase()
  const isOneOf = (...filters: SearchFilter[]) => filters.some(hasFilter)

  /** Screens outside the app's frame carry none of them. */
  function replaceParams(next: Partial<SearchParams>) {
    const known = searchParamNames.filter(name => next[name] !== undefined)
    params.value = { ...RESET_PARAMS, ...Object.fromEntries(known.map(name => [name, next[name]])) }
  }
  function updateSubfilters(changes: Partial<Subfilters>) {
    subfilters.value = { ...subfilters.value, ...changes }
  }
  /** The list stays the same object, so that whoever holds it sees the new entries. */
  function setSelectedCoworkers(coworkers: readonly { id: Id }[]) {
    selectedCoworkers.value.splice(0, Infinity, ...coworkers)
  }

  return {
    params,
    subfilters,
    selectionType,
    selectedCoworkerID,
    selectedCoworkers,
    dayOnMap,
    ...toRefs(map),
    selectedDayOnMap: computed(() => map.selectedFutureHoursOnMap.start),
    hasFilter,
    replaceParams,
    updateSubfilters,
    setSelectedCoworkers,
    setSelectionType: (type: 'search' | 'directions') => (selectionType.value = type),
    updateSelectedDayOnMap: (day: Ms | null) => (dayOnMap.value = day),
    updateSelectedDeskOnMap: (deskId: Id | null) => (map.selectedDeskOnMap = deskId),
    setShowFutureDateLabel: (show: boolean) => (map.showFutureDateLabel = show),
    setShowAvailabilityForCoworkers: (show: boolean) => (map.showAvailabilityForCoworkers = show),
    setSelectedCoworkerID(coworkerId: Id) {
      safeLocalStorage.set(SELECTED_COWORKER, coworkerId)
      selectedCoworkerID.value = coworkerId
    },
    clearSelectedCoworkerID() {
      safeLocalStorage.remove(SELECTED_COWORKER)
      selectedCoworkerID.value = null
    },
    updateFutureFilters({ startDate, startTime, endTime, coworkers }: FutureFilters) {
      map.selectedFutureDayOnMap = startDate
      map.selectedFutureHoursOnMap = { start: startTime, end: endTime }
      setSelectedCoworkers(coworkers)
    },
    /** The chosen hours stay. */
    resetFutureFilters() {
      map.showAvailabilityForCoworkers = false
      map.selectedFutureDayOnMap = ''
      setSelectedCoworkers([])
    },
    /** Only some lists can be narrowed to a floor. */
    updateFloorSelected(floorSelected: Id) {
      if (floorSelected && isOneOf('rooms', 'desks', 'neighborhoods', 'coworkers')) updateSubfilters({ floorSelected })
    },
    /** Country, city and the time window stay. */
    resetSubfilters: () => updateSubfilters(DEFAULT_SUBFILTERS),
  }
})
