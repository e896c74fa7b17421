import { watch } from 'vue'
import type { Id, Ms, Sec } from '../../base/records/common'
import type { TimeRange } from '../../base/time/time-utils'
import { useMapEntities } from '../app/map-entities-store'
import { useBuildingTime } from '../place/building-time'
import { useCurrentFloor } from '../location/current-location-store'
import { useTime } from '../time-store'
import { useDesks } from './desks-store'
import { useRooms } from './rooms-store'

const toSeconds = (date: Ms): Sec => Math.floor(date / 1000)

/**
 * Subscribes to a floor's desks and returns an unsubscribe function. Desks include their bookings for `window`, by
 * default the rest of the building's day. All callers share the most recent window that is still subscribed.
 */
export function acquireFloorDesks(floorId: Id, window?: TimeRange): () => void {
  const buildParams = ({ start, end } = restOfToday()) => ({
    floorId,
    start_date: toSeconds(start),
    end_date: toSeconds(end),
  })
  return useDesks().acquire(floorId, buildParams, window)
}

/**
 * Subscribes to one desk with all its bookings; read it with `find(deskId, deskId)`. Returns an unsubscribe function.
 */
export function acquireDesk(floorId: Id, deskId: Id): () => void {
  return useDesks().acquire(deskId, () => ({ deskId, floorId }))
}

/** Subscribes to a floor's rooms. Returns an unsubscribe function. */
export function acquireFloorRooms(floorId: Id): () => void {
  return useRooms().acquire(floorId, () => ({ floorId }))
}

/** Resubscribes when the day changes, and enables the map's desks layer only on floors that have desks. */
export function followDesks() {
  const desks = useDesks()
  watch(
    // The first use of a time zone is slow, so it waits until there is something to refresh.
    () => desks.isUsed && restOfToday().end,
    (_, endBefore) => endBefore && desks.refreshDefault(),
  )
  const floor = useCurrentFloor()
  const hasDesks = () => (floor.id && desks.loaded(floor.id) ? desks.desksOnFloor(floor.id).length > 0 : undefined)
  watch(
    [() => floor.id, hasDesks],
    ([, enabled]) => {
      if (enabled !== undefined) useMapEntities().initialize({ desks: { enabled } })
    },
    // Runs after the building data has initialized the layer, so that the actual desk list takes precedence.
    { flush: 'post' },
  )
}

function restOfToday(): TimeRange {
  const { now } = useTime()
  return { start: now, end: useBuildingTime().getEndOfDay(now) }
}
