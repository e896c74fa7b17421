/*
 * Assembles the status reply for the zone a user is in, combining the zone's place in the building
 * with air, lighting, surveys, announcements and recent complaints. The zones of the other modes
 * are looked up at the user's position, so one reply can cover both the air and the light around
 * them.
 */
import type { RecentComplaint, StatusReply } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import { createSurveys } from '../account/surveys'
import { TAGS } from '../account/work-requests'
import { createAir, LOCKOUT } from '../comfort/air'
import { abilitiesOf } from '../comfort/air-zones'
import { earlierVotes } from '../comfort/earlier-votes'
import { createLightSwitches } from '../lights/light-switches'
import { AFTER_HOURS_ONLY, lightingOf } from '../lights/light-zones'
import { zones, zonesAt } from '../seed/locations'
import type { User } from '../session/users'
import type { World } from '../world'

/**
 * This limit applies to votes and light changes together, not to each kind.
 */
const MAX_RECENT_COMPLAINTS = 10

/** Announcements by air zone id. */
const ANNOUNCEMENTS: Record<Id, StatusReply['announcements']> = {
  'za-hq-4-5': {
    error: [
      {
        id: 'an-1',
        headline: 'Fan repair',
        body: 'The air stands still until 5 pm. <b>Please leave the ceiling panels closed.</b>',
        dismissable: true,
      },
    ],
    warning: [{ id: 'an-2', headline: 'Open windows', body: 'With a window open, the cooling of this zone stops.' }],
  },
}

/** The status of the user's current zone, or null if the user has no zone. */
export function statusOf(world: World, user: User): StatusReply | null {
  const placed = zones.get(user.zoneId ?? '')
  if (!placed) return null
  const { zone, mode, floor, building } = placed
  // The user's own zone is spread last, so it wins for its mode over whatever lies at the
  // coordinates.
  const here = { ...zonesAt(floor, user.at), [mode]: zone.zoneID }
  // A copy is needed because the own mode is deleted from it, while `here` must stay complete for
  // the lookups below.
  const others = { ...here }
  delete others[mode]
  const lighting = lightingOf(here.light)
  const now = world.clock.now()
  // Without an air zone at this position, the air status is requested for the user's own zone id.
  // Times are converted from milliseconds to seconds: a clock at 1500900 gives a `server_time` of
  // 1500.
  return {
    ...world.of(createAir).statusFor(user.whoami.name, here.air ?? zone.zoneID),
    server_time: Math.floor(now / 1000),
    mode,
    location: {
      zone_id: zone.zoneID,
      visname: zone.zoneName,
      floor: floor.name,
      floor_id: floor.id,
      other_mode_zones: others,
      coordinates: user.at,
      lockout_duration: LOCKOUT / 1000,
      off_hours_only: here.light === AFTER_HOURS_ONLY,
      show_timer: false,
      ...abilitiesOf(here.air),
    },
    building: { id: building.id, shortname: building.shortname, fullname: building.fullname },
    work_order: {
      allow_anonymous: true,
      description_required: false,
      tags: TAGS,
    },
    announcements: ANNOUNCEMENTS[here.air ?? ''] ?? { error: [], warning: [] },
    surveys: world.of(createSurveys).stateFor(user.name),
    recent_complaints: recentIn(world, here),
    ...(lighting ? { brightness: lighting } : {}),
  }
}

/** Recent temperature votes and light changes in the given zones, newest first. */
function recentIn(world: World, { air, light }: { air?: Id; light?: Id }): RecentComplaint[] {
  const now = world.clock.now()
  const votes = air ? [...world.of(createAir).votesIn(air), ...earlierVotes(air, now, world.seed)] : []
  // Both kinds are merged and sorted before the cut. With 8 votes and 5 light changes, the 3
  // oldest of all 13 drop out, whichever kind they are.
  return [
    ...votes.map(({ kind, by, at }) => ({ created_at: at, first_name: by.split(' ')[0]!, name: by, type: kind })),
    ...(light ? world.of(createLightSwitches).changesIn(light) : []),
  ]
    .sort((a, b) => b.created_at - a.created_at)
    .slice(0, MAX_RECENT_COMPLAINTS)
}
