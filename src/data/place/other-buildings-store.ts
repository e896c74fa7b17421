import { defineStore } from 'pinia'
import { shallowReactive } from 'vue'
import type { Id } from '../../base/records/common'
import type { BuildingRecord } from '../../base/records/places'
import { knownTimeZone } from '../../base/time/time-zone'
import { buildingApi } from './building-api'
import type { DeskRules } from './building-time'

/** A building's time zone and when its rooms can be booked. */
export type RoomRules = Pick<
  BuildingRecord,
  'tz' | 'dayStart' | 'dayEnd' | 'nonWorkingDays' | 'roomAdvanceBookingPeriod'
>

/** The rules of buildings other than the current one, for lists that mix places of several buildings. */
export const useOtherBuildings = defineStore('otherBuildings', () => {
  const buildings = shallowReactive(new Map<Id, RoomRules & DeskRules>())
  const requested = new Set<Id>()

  return {
    /** Undefined until `fetch` has succeeded. */
    find: (buildingId: Id) => buildings.get(buildingId),
    /** Requests each building once. Never rejects; the next call repeats a failed request. */
    async fetch(buildingId: Id) {
      if (requested.has(buildingId)) return
      requested.add(buildingId)
      const record = await buildingApi.fetch(buildingId).catch(() => null)
      if (!record) return void requested.delete(buildingId)
      const { tz = '', dayStart = '', dayEnd = '', nonWorkingDays = [], roomAdvanceBookingPeriod = 1 } = record
      const { deskReservationStart = '', deskReservationEnd = '', deskAdvanceBookingPeriod = 1 } = record
      const roomRules = { dayStart, dayEnd, nonWorkingDays, roomAdvanceBookingPeriod }
      const deskRules = { deskReservationStart, deskReservationEnd, deskAdvanceBookingPeriod }
      buildings.set(buildingId, { tz: knownTimeZone(tz), ...roomRules, ...deskRules })
    },
  }
})
