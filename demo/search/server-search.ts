import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { SearchGroup, SearchHit } from '../../src/base/records/search'
import { throwHttpError } from '../middleware/error-response'
import { maySee } from '../places/buildings'
import type { User } from '../session/users'
import type { World } from '../world'
import { isOneOf } from './filters'
import { peopleRecords } from './people'
import { placeRecords, type SearchRecord } from './places'
import { beginsWords } from './words'

const GROUPS: Record<string, SearchGroup> = {
  buildings: 'Building',
  floors: 'Floor',
  locations: 'Location',
  rooms: 'Room',
  desks: 'Desk',
  amenities: 'Amenity',
  users: 'User',
  neighborhoods: 'Neighborhood',
}

type Condition = (record: SearchRecord) => boolean

/** The places that a record can be navigated to. For a person, those are their own and booked desks. */
const placesOf = ({ searchGroup, id, building, campusBuilding, myDesk, bookedDesks = [] }: SearchRecord) =>
  searchGroup === 'User'
    ? [...(myDesk ? [myDesk] : []), ...bookedDesks.map(({ desk }) => desk)]
    : [{ buildingId: searchGroup === 'Building' ? id : building, campusBuilding }]

/** The condition for each known query parameter. Any other parameter filters on the record field of that name. */
const CONDITIONS: Record<string, (values: string[], user: User) => Condition> = {
  combineResults: () => () => true,
  query: ([text = '']) => beginsWords(text),
  directionsEnabled: () => record => placesOf(record).length > 0 && record.directionsEnabled !== 0,
  campus_building_id: ids => record =>
    placesOf(record).some(({ campusBuilding }) => ids.includes(campusBuilding ?? '')),
  building_id: ids => record => placesOf(record).some(({ buildingId }) => ids.includes(buildingId ?? '')),
  floor_id: ([floorId], { buildingId }) =>
    floorId === 'All' ? ({ building }) => building === buildingId : ({ floor }) => floor === floorId,
  // Records without a capacity, such as desks and zones, pass the capacity filters.
  capacity_min:
    ([least]) =>
    ({ capacity }) =>
      capacity === undefined || capacity >= Number(least),
  capacity_max:
    ([most]) =>
    ({ capacity }) =>
      capacity === undefined || capacity <= Number(most),
  obfuscated_id:
    ([id]) =>
    record =>
      record.id === id,
}

interface OfSearch {
  Params: { group?: string }
  Querystring: Record<string, string | string[]>
}

/** Routes for the building server's own search, the alternative to the hosted index. */
export function serverSearch(app: FastifyInstance, world: World) {
  function maySeeRecord(user: User, record: SearchRecord): boolean {
    const { searchGroup, id, building, campusBuilding, organization, lastBuilding } = record
    if (searchGroup === 'User') return organization === user.whoami.organization_id && lastBuilding !== undefined
    // A user who has no building yet must pick a building, so the campus is hidden.
    if (searchGroup === 'Building' && id === campusBuilding && !user.buildingId) return false
    return maySee(user, (searchGroup === 'Building' ? id : building) as Id)
  }

  for (const address of ['/v1/search', '/v1/search/:group'])
    app.get<OfSearch>(address, ({ session: { user }, params, query }): { results: SearchHit[] } => {
      const wanted = params.group && (GROUPS[params.group] ?? throwHttpError(404, 'no such group'))
      const conditions = Object.entries(query).map(([name, value]) => {
        const values = [value].flat()
        const known = CONDITIONS[name]
        if (known) return known(values, user)
        const fits = isOneOf(name, values)
        return (record: SearchRecord) => fits(record) > 0
      })
      const records = wanted === 'User' ? peopleRecords(world) : placeRecords
      const results = records.filter(
        record =>
          (!wanted || record.searchGroup === wanted) &&
          maySeeRecord(user, record) &&
          conditions.every(condition => condition(record)),
      )
      return {
        results: results.map(record => ({
          hitType: record.searchGroup.toLowerCase() as NonNullable<SearchHit['hitType']>,
          ...record,
        })),
      }
    })
}
