/*
 * Builds the search records of all people from seed data and the current state of the world. Desk
 * summaries are prepared once at load time. `bookedDesks` groups the upcoming bookings by person
 * behind a cache, and `peopleRecords` joins both with preferences, own desks and last known
 * buildings on every call.
 */
import type { Id } from '../../src/base/records/common'
import type { HitDesk } from '../../src/base/records/search'
import { createBookings } from '../bookings/bookings'
import { ownDeskOf } from '../people/favorites'
import { preferencesOf } from '../people/preferences'
import { accounts } from '../seed/accounts'
import { seededRandom } from '../seed/seeded-random'
import { DAY } from '../seed/days'
import { desks, type Desk } from '../seed/desks'
import { locations } from '../seed/locations'
import { people } from '../seed/people'
import { findUser } from '../session/users'
import type { World } from '../world'
import { cachedForAMinute } from './cache'
import { campusOf, objectIdOf, toSwitch, type SearchRecord } from './places'

/** Covers the advance booking period for desks. */
const AHEAD = 15 * DAY

const toHitDesk = ({ id, name, x, y, floor, building, neighborhoodId }: Desk): HitDesk => ({
  id,
  name,
  x,
  y,
  floorId: floor.id,
  floorName: floor.name,
  buildingId: building.id,
  buildingShortname: building.shortname,
  neighborhoodId,
  campusBuilding: campusOf(building),
  directionsEnabled: toSwitch(building.directionsEnabled),
})
/**
 * The same summary objects serve booked desks and own desks, so they must not be changed for one
 * person.
 */
const hitDesks: ReadonlyMap<Id, HitDesk> = new Map([...desks.values()].map(desk => [desk.id, toHitDesk(desk)]))
const deskFloors = locations.flatMap(({ floors }) => floors.filter(({ desks_available }) => desks_available))

/** Current and future desk bookings by person id. */
const bookedDesks = cachedForAMinute(world => {
  const now = world.clock.now()
  // Each person starts with an empty list. People without bookings thus get `[]`, and the lookup
  // below succeeds for every booking whose person is in `people`.
  const booked = new Map<Id, NonNullable<SearchRecord['bookedDesks']>>(people.map(({ id }) => [id, []]))
  for (const floor of deskFloors)
    for (const { id, placeId, personId, start, end } of world.of(createBookings).ofDesks(floor.id, now, now + AHEAD))
      booked.get(personId)!.push({ id, start, end, desk: hitDesks.get(placeId)! })
  return booked
})

/** Search records for all people. Desks are included only for people who share their workspace. */
export function peopleRecords(world: World): SearchRecord[] {
  const now = world.clock.now()
  const booked = bookedDesks(world)
  // Only people with an account have an entry here. For the others, or if the user has no current
  // building, the building from the seed data is used below.
  const whereabouts = new Map(accounts.map(({ name }) => [`u-${name}`, findUser(world, name).buildingId]))
  return people.map(({ id, firstName, lastName, organization, buildingId }): SearchRecord => {
    const { weeklyPreference, workspaceShared, ehsResponder, firstAidAssistant } = preferencesOf(world, id)!
    const myDesk = hitDesks.get(ownDeskOf(world, id) ?? '') ?? null
    const lastBuilding = whereabouts.get(id) ?? buildingId
    // The roll depends on the person's id, so the last visit does not jump between requests. A
    // roll of 0.5 means 10 days before the start of the world, and 0.99 means 247. People with an
    // account get the current time instead.
    const roll = seededRandom('last visit', id)
    // For people who do not share their workspace, the desk members are left out altogether, not
    // set to null or an empty list. A filter on `bookedDesks` or `myDesk` therefore cannot match
    // them.
    return {
      id,
      objectID: objectIdOf(id),
      searchGroup: 'User',
      documentType: 'User',
      name: `${firstName} ${lastName}`,
      firstName,
      lastName,
      encryptedUserId: id,
      organization,
      // About 3% of the staff get a last visit that is months ago.
      lastVisit: whereabouts.has(id) ? now : world.startedAt - Math.floor(roll * (roll > 0.97 ? 250 : 20)) * DAY,
      ...(lastBuilding ? { lastBuilding } : {}),
      workspaceShared: workspaceShared ?? false,
      ehsResponder: ehsResponder ?? false,
      firstAidAssistant: firstAidAssistant ?? false,
      weeklyPreference,
      ...(workspaceShared
        ? { bookedDesks: booked.get(id)!, myDesk, ...(myDesk ? { myDeskBuilding: myDesk.buildingId } : {}) }
        : {}),
    }
  })
}
