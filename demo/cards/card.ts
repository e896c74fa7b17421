import type { HomeCard } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { locations } from '../seed/locations'
import type { User } from '../session/users'
import type { World } from '../world'

/** The context of a card request. */
export interface Viewer {
  world: World
  user: User
  /** The server's origin as seen from the user's device. Used to build image and page URLs. */
  origin: string
}

export interface CardSource {
  id: Id
  read: (viewer: Viewer) => HomeCard
  /** Handles a PATCH request and returns the updated card. */
  change?: (viewer: Viewer, body: Record<string, unknown>) => HomeCard
}

/** Cards use the time zone of the user's current building. */
export const timeZoneOf = ({ user }: Viewer) => locations.find(({ id }) => id === user.buildingId)?.tz ?? 'UTC'
