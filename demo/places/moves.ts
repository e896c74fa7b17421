import type { Id, XY } from '../../src/base/records/common'
import type { Recent } from '../../src/base/records/stream'
import { accounts } from '../seed/accounts'
import { zones } from '../seed/locations'
import type { User } from '../session/users'
import type { Source } from '../stream/source'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'

/** Older places are forgotten. */
const LONGEST = 10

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

/** By the person's id, the latest first. */
const createRecents = () =>
  new Map<Id, readonly Recent[]>(
    accounts.map(({ name, recents = [] }) => [`u-${name}`, recents.map(({ zoneId, at }) => toRecent(zoneId, at))]),
  )

/** To be called when somebody has moved. */
export function rememberPlace(world: World, { id, zoneId, at }: User): void {
  if (!zoneId) return
  const recents = world.of(createRecents)
  const others = (recents.get(id) ?? []).filter(({ locationId }) => locationId !== zoneId)
  recents.set(id, [toRecent(zoneId, at), ...others].slice(0, LONGEST))
  world.of(createWatchers).changed()
}

/** Where the user was; on one campus only, if asked so. */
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
