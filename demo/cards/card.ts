import type { HomeCard } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { locations } from '../seed/locations'
import type { User } from '../session/users'
import type { World } from '../world'

/** Who looks at a card. */
export interface Viewer {
  world: World
  user: User
  /** The server as the viewer's device reaches it, for addresses of pictures and pages. */
  origin: string
}

export interface CardSource {
  id: Id
  read: (viewer: Viewer) => HomeCard
  /** Does what the viewer asks for; the result is the card as it is then. */
  change?: (viewer: Viewer, body: Record<string, unknown>) => HomeCard
}

/** Cards follow the clock of the building in which the viewer is. */
export const timeZoneOf = ({ user }: Viewer) => locations.find(({ id }) => id === user.buildingId)?.tz ?? 'UTC'
