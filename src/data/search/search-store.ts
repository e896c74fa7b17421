import { defineStore } from 'pinia'
import { computed, reactive, ref, toRefs } from 'vue'
import type { Id, Ms, Sec } from '../../base/records/common'
import type { PinnedCoworker } from '../../base/records/search'
import type { TimeRange } from '../../base/time/time-utils'
import { safeLocalStorage } from '../../base/storage'
import { RESET_PARAMS, searchParamNames, type SearchFilter, type SearchParams } from './search-params'

declare module '../../base/events' {
  interface Events {
    /** Hands the search panel's hours to the booking page that a hit has just opened. */
    passFilterVal: Subfilters
    /** Follows `passFilterVal` for a room: the booking form fills in its date and times. */
    'booking.prefillFromSubfilters': undefined
  }
}

const SELECTED_COWORKER = 'selected_coworker_id'

/** Additional search criteria within a filter. A missing field is not applied. */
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
  /** The hours for which a room or desk is wanted. The "anytime" flags are set if the user chose a day but no time. */
  startTime?: Sec | null
  endTime?: Sec | null
  startTimeAnytime?: boolean
  endTimeAnytime?: boolean
  /** Only finds people with a desk booking that starts in this range. */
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
  coworkers: PinnedCoworker[]
  /** Whether the user chose the hours, and not only coworkers. */
  hasChosenHours?: boolean
}

/** What the search panel shares with the map and the booking pages. */
export const useSearch = defineStore('search', () => {
  /** Copied from the URL after every navigation. */
  const params = ref<SearchParams>({ ...RESET_PARAMS })
  const subfilters = ref<Subfilters>({ ...DEFAULT_SUBFILTERS })
  const selectedCoworkerID = ref((safeLocalStorage.get(SELECTED_COWORKER) as Id | undefined) ?? null)
  const selectedCoworkers = ref<PinnedCoworker[]>([])
  const map = reactive({
    selectedDeskOnMap: null as Id | null,
    /** The date bar's drawer is open, so the place drawer stays closed. */
    showAvailabilityForCoworkers: false,
    /** Empty unless the user has submitted the hours. */
    selectedFutureDayOnMap: '',
    selectedFutureHoursOnMap: { start: null, end: null } as Hours,
    hasChosenHoursOnMap: false,
  })

  /** The active filter in lower case; the URL may spell it otherwise. */
  const filter = computed(() => params.value.filter.toLowerCase() as SearchFilter | '')
  /** The hours for which a room or desk is wanted, if the user chose a day. */
  const chosenHours = computed((): TimeRange | undefined => {
    const { startTime, endTime } = subfilters.value
    return startTime && endTime ? { start: startTime * 1000, end: endTime * 1000 } : undefined
  })

  const hasFilter = (name: string) => filter.value === name.toLowerCase()
  const isOneOf = (...filters: SearchFilter[]) => filters.some(hasFilter)

  /** Missing params get their defaults; screens outside the app shell have no search params. */
  function replaceParams(next: Partial<SearchParams>) {
    const known = searchParamNames.filter(name => next[name] !== undefined)
    params.value = { ...RESET_PARAMS, ...Object.fromEntries(known.map(name => [name, next[name]])) }
  }
  function updateSubfilters(changes: Partial<Subfilters>) {
    subfilters.value = { ...subfilters.value, ...changes }
  }
  /** Mutates the array in place, so that existing references see the new entries. */
  function setSelectedCoworkers(coworkers: readonly PinnedCoworker[]) {
    selectedCoworkers.value.splice(0, Infinity, ...coworkers)
  }

  return {
    params,
    filter,
    subfilters,
    chosenHours,
    selectedCoworkerID,
    selectedCoworkers,
    ...toRefs(map),
    /** The hours that the user submitted on the map, as opposed to those that the map sets by itself. */
    submittedHours: computed((): TimeRange | undefined => {
      const { start, end } = map.selectedFutureHoursOnMap
      return map.selectedFutureDayOnMap && start && end ? { start, end } : undefined
    }),
    selectedDayOnMap: computed(() => map.selectedFutureHoursOnMap.start),
    hasFilter,
    replaceParams,
    updateSubfilters,
    updateSelectedDeskOnMap: (deskId: Id | null) => (map.selectedDeskOnMap = deskId),
    setShowAvailabilityForCoworkers: (show: boolean) => (map.showAvailabilityForCoworkers = show),
    setSelectedCoworkerID(coworkerId: Id) {
      safeLocalStorage.set(SELECTED_COWORKER, coworkerId)
      selectedCoworkerID.value = coworkerId
    },
    clearSelectedCoworkerID() {
      safeLocalStorage.remove(SELECTED_COWORKER)
      selectedCoworkerID.value = null
    },
    setSelectedFutureHoursOnMap: (hours: Hours) => (map.selectedFutureHoursOnMap = hours),
    updateFutureFilters({ startDate, startTime, endTime, coworkers, hasChosenHours = true }: FutureFilters) {
      map.selectedFutureDayOnMap = startDate
      map.hasChosenHoursOnMap = hasChosenHours
      map.selectedFutureHoursOnMap = { start: startTime, end: endTime }
      setSelectedCoworkers(coworkers)
    },
    /** Afterwards availability is evaluated for the present. */
    resetFutureFilters() {
      map.selectedFutureDayOnMap = ''
      map.hasChosenHoursOnMap = false
      map.selectedFutureHoursOnMap = { start: null, end: null }
      setSelectedCoworkers([])
    },
    /** Ignored unless the active filter supports narrowing by floor. */
    updateFloorSelected(floorSelected: Id) {
      if (floorSelected && isOneOf('rooms', 'desks', 'neighborhoods', 'coworkers')) updateSubfilters({ floorSelected })
    },
    /** Keeps country, city and the time window. */
    resetSubfilters: () => updateSubfilters(DEFAULT_SUBFILTERS),
  }
})
