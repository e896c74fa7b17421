/*
 * Works out a user's feature flags for one building from the modes its floors support, their
 * available desks, the user's position and a few special cases. Overrides held in the world are
 * merged last, so they win over computed flags.
 */
import type { CurrentFeatures, FeatureName, FeatureScopes } from '../../src/base/records/features'
import type { Id } from '../../src/base/records/common'
import type { User } from '../session/users'
import { locations, zonesAt, zones } from '../seed/locations'
import type { World } from '../world'

/** Feature overrides set by tests, by building id. */
export const createFeatureChanges = () => new Map<Id, CurrentFeatures>()

const ON: FeatureScopes = { building: true, location: true, campus: true, organization: true, portfolio: true }
const EVERYWHERE: FeatureName[] = [
  'amenities',
  'coworkers',
  'directions',
  'emergencyExit',
  'indoorPosition',
  'myWorkspace',
  'neighborhoods',
  'pastActivity',
  'qrScan',
  'starSatTempLight',
  'workRequest',
]
const WITH_ROOMS: FeatureName[] = ['rooms', 'availableRoomsEnabled', 'myMeetings']
const WITH_DESKS: FeatureName[] = ['desks', 'availableDesksEnabled', 'myDesks', 'workspaceReservationCard']

/** The feature flags of a user in a building. */
export function featuresOf(world: World, user: User, buildingId: Id | undefined): CurrentFeatures {
  const building = locations.find(({ id }) => id === buildingId)
  // An unknown or undefined building yields no flags at all, and its overrides are not looked up
  // either.
  if (!building) return {}
  const floor = user.zoneId ? zones.get(user.zoneId)?.floor : undefined
  // The user's position counts only if their floor belongs to this building. Otherwise `here`
  // stays empty, and `temperature` and `lighting` can be true for `building` but are false for
  // `location`.
  const here = floor && building.floors.includes(floor) ? zonesAt(floor, user.at) : {}
  const has = (mode: 'air' | 'light' | 'room') => building.floors.some(({ locations }) => locations[mode])
  const isRestricted = user.name === 'eve'
  const names = [
    ...EVERYWHERE,
    ...(has('room') && !isRestricted ? WITH_ROOMS : []),
    ...(building.floors.some(({ desks_available }) => desks_available) && !isRestricted ? WITH_DESKS : []),
  ]
  // Spread order decides the result. An override replaces the whole entry of that name, so `{
  // lighting: { location: true } }` drops the computed `building` value.
  return {
    ...Object.fromEntries(names.map(name => [name, ON])),
    temperature: { building: has('air'), location: 'air' in here },
    lighting: { building: has('light'), location: 'light' in here },
    hideMap: { building: isRestricted },
    hideNavigation: { building: building.shortname === 'pav' },
    customUserMenu: { portfolio: isRestricted },
    disableInviteCoworkers: { portfolio: isRestricted },
    ...world.of(createFeatureChanges).get(building.id),
  }
}
