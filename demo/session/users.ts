/*
 * Turns the seeded accounts into one map of user objects by account name, obtained through the
 * world. Sessions and routes share these objects, so a change to a profile shows up wherever the
 * same user is held.
 */
import type { Id, XY } from '../../src/base/records/common'
import type { WhoamiReply } from '../../src/base/records/session'
import { accounts, whoamiOf } from '../seed/accounts'
import { zones } from '../seed/locations'
import type { World } from '../world'

export interface User {
  id: Id
  name: string
  whoami: WhoamiReply
  buildingId?: Id | undefined
  zoneId?: Id | undefined
  at: XY
}

const createUsers = (): ReadonlyMap<string, User> =>
  new Map(
    accounts.map(account => [
      account.name,
      {
        id: `u-${account.name}`,
        name: account.name,
        whoami: whoamiOf(account),
        buildingId: account.zoneId && zones.get(account.zoneId)?.building.id,
        zoneId: account.zoneId,
        at: account.at ?? { x: 0, y: 0 },
      },
    ]),
  )

/**
 * Throws for an unknown name instead of returning undefined, so callers can use the result
 * directly.
 */
export function findUser(world: World, name: string): User {
  const user = world.of(createUsers).get(name)
  if (!user) throw new Error(`Unknown user: ${name}`)
  return user
}
