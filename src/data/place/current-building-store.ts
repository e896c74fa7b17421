import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import { RequestStatus } from '../../base/request-status'
import { knownTimeZone } from '../../base/time/time-zone'
import { isSameId } from '../../base/utils/id-utils'
import { naturalCompare } from '../../base/utils/string-utils'
import { buildingApi } from './building-api'

const unknownBuilding: Readonly<BuildingRecord> = Object.freeze({
  id: '',
  shortname: '',
  fullname: '',
  city: '',
  tz: '',
  isCampus: false,
  campusBuildingId: null,
  searchCoworkersInEntireCampus: false,
  floors: {},
  hideMap: false,
  imageUrl: '',
  brandImageUrl: '',
  brandImageAlt: '',
  brandHeadline: '',
  brandBody: '',
  dayStart: '',
  dayEnd: '',
  deskReservationStart: '',
  deskReservationEnd: '',
  deskAdvanceBookingPeriod: 1,
  deskReservationIncrement: 'daily',
  roomAdvanceBookingPeriod: 1,
  checkInStart: 0,
  nonWorkingDays: [],
  portfolio: {},
  allowWorkspaceReservationVisitors: false,
  delegateDeskBooking: false,
})

/** The settings of the building in which the user works or, while a booking form is open, of the form's building. */
export const useCurrentBuilding = defineStore('currentBuilding', () => {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  /** Where the user is now. */
  const own = shallowRef(unknownBuilding)
  /** The building that an open page keeps, wherever the user goes meanwhile. */
  const held = shallowRef<Readonly<BuildingRecord>>()
  let newestHold = 0
  const data = computed(() => held.value ?? own.value)
  const beginRequest = createRequestGuard()
  let lastFetch = Promise.resolve()

  /** Unknown fields are kept; missing fields get their defaults. */
  function replace(record: Partial<BuildingRecord> = {}) {
    own.value = { ...unknownBuilding, ...record }
    if (held.value && isSameId(held.value.id, own.value.id)) held.value = own.value
  }

  /** Never rejects: a failed request keeps the data of the same building, and otherwise resets it to the defaults. */
  const fetch = (buildingId: Id): Promise<void> => (lastFetch = load(buildingId))

  async function load(buildingId: Id) {
    const isNewest = beginRequest()
    const record = await buildingApi.fetch(buildingId).catch(() => null)
    if (!isNewest()) return
    if (!record && isSameId(buildingId, own.value.id)) return
    replace(record ?? {})
    status.value = record ? RequestStatus.RESPONDED : RequestStatus.UNINITIALIZED
  }

  const floors = computed(() => {
    const { id: buildingId, shortname: buildingShortname, fullname: buildingFullname } = data.value
    return Object.values(data.value.floors).map(floor => ({
      ...floor,
      buildingId,
      buildingShortname,
      buildingFullname,
    }))
  })

  return {
    status,
    data,
    /** The settings of the building where the user is, even while an open page keeps another building in `data`. */
    own,
    /** Whether the settings of the building where the user is have loaded. */
    loaded: computed(() => status.value === RequestStatus.RESPONDED),
    floors,
    sortedFloors: computed(() => [...floors.value].sort((a, b) => naturalCompare(a.name, b.name))),
    tz: computed(() => knownTimeZone(data.value.tz)),
    fetch,
    /** Resolves once no fetch is in flight. */
    async awaitFetch() {
      let awaited
      while (awaited !== lastFetch) await (awaited = lastFetch)
    },
    replace,
    /** Keeps the building's settings for an open page, even if the user moves. Returns a function that lets them go. */
    hold() {
      const hold = ++newestHold
      held.value = own.value
      return () => {
        if (hold === newestHold) held.value = undefined
      }
    },
  }
})
