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
 * Keeps the desks of a floor up to date until the result is called. They come with their bookings for the rest of the
 * building's day, or for the window that somebody asks for: the newest of those still held counts for all.
 */
export function acquireFloorDesks(floorId: Id, window?: TimeRange): () => void {
  const question = ({ start, end } = restOfToday()) => ({
    floorId,
    start_date: toSeconds(start),
    end_date: toSeconds(end),
  })
  return useDesks().acquire(floorId, question, window)
}

/** Keeps one desk up to date, with all its bookings, until the result is called. It is found as `find(deskId, deskId)`. */
export function acquireDesk(floorId: Id, deskId: Id): () => void {
  return useDesks().acquire(deskId, () => ({ deskId, floorId }))
}

/** Keeps the rooms of a floor up to date until the result is called. */
export function acquireFloorRooms(floorId: Id): () => void {
  return useRooms().acquire(floorId, () => ({ floorId }))
}

/** What follows from the day and from the desks themselves. */
export function followDesks() {
  const desks = useDesks()
  watch(() => restOfToday().end, desks.refreshDefault)
  const floor = useCurrentFloor()
  const hasDesks = () => (floor.id && desks.loaded(floor.id) ? desks.desksOnFloor(floor.id).length > 0 : undefined)
  watch(
    [() => floor.id, hasDesks],
    ([, enabled]) => {
      if (enabled !== undefined) useMapEntities().initialize({ desks: { enabled } })
    },
    // After the building's data, which only promise desks.
    { flush: 'post' },
  )
}

function restOfToday(): TimeRange {
  const { now } = useTime()
  return { start: now, end: useBuildingTime().getEndOfDay(now) }
}
