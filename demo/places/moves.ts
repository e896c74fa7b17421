import type { Id, XY } from '../../src/base/records/common'
import type { Recent } from '../../src/base/records/stream'
import { accounts } from '../seed/accounts'
import { zones } from '../seed/locations'
import type { User } from '../session/users'
import type { Source } from '../stream/source'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'

/** The maximum number of recent places per user. */
const MAX_RECENTS = 10

function toRecent(zoneId: Id, at: XY): Recent {
  const { zone, floor, building } = zones.get(zoneId)!
  return {
    id: `rc-${zoneId}`,
    locationId: zoneId,
    zoneName: zone.zoneName,
    floorName: floor.name,
    buildingShortName: building.shortname,
    buildingFullName: building.fullname,
    ...at,
  }
}

/** Recent places by person id, newest first. */
const createRecents = () =>
  new Map<Id, readonly Recent[]>(
    accounts.map(({ name, recents = [] }) => [`u-${name}`, recents.map(({ zoneId, at }) => toRecent(zoneId, at))]),
  )

/** Adds the user's current zone to their recent places. Call it after the user's location changes. */
export function addRecentPlace(world: World, { id, zoneId, at }: User): void {
  if (!zoneId) return
  const recents = world.of(createRecents)
  const others = (recents.get(id) ?? []).filter(({ locationId }) => locationId !== zoneId)
  recents.set(id, [toRecent(zoneId, at), ...others].slice(0, MAX_RECENTS))
  world.of(createWatchers).changed()
}

/** Stream source for the user's recent places, optionally filtered by campus. */
export const recentSource: Source = {
  read(world, { id }, { campus_id: campusId }) {
    const entries = (world.of(createRecents).get(id) ?? []).filter(({ locationId }) => {
      const { building } = zones.get(locationId)!
      return !campusId || building.id === campusId || building.campusBuildingId === campusId
    })
    return { entries }
  },
  actions: {},
}
