import type { FastifyInstance } from 'fastify'
import type { Id, XY } from '../../src/base/records/common'
import type { CurrentFeatures } from '../../src/base/records/features'
import type { BuildingRecord, WhereamiReply } from '../../src/base/records/places'
import { refuse } from '../conventions/refusal'
import { sites } from '../seed/buildings'
import { locations, zones } from '../seed/locations'
import { findUser, type User } from '../session/users'
import type { World } from '../world'
import { createFeatureChanges, featuresOf } from './features'
import { statusOf } from './status'

interface OfBuilding {
  Params: { buildingId: Id }
}

const createBuildings = () => new Map(sites.map(({ record }) => [record.id, record]))

/** Two people belong elsewhere: one company has a single building, one person none yet. */
function maySee({ name }: User, buildingId: Id): boolean {
  return name === 'fay' ? buildingId === 'b-bay' : name !== 'gus'
}

function modesOf({ temperature, lighting, rooms, amenities, desks }: CurrentFeatures): string[] {
  return [
    ...(temperature?.building ? ['air'] : []),
    ...(lighting?.building ? ['light'] : []),
    ...(rooms?.building ? ['room', 'roomOccupancy', 'calendarFeed'] : []),
    ...(amenities?.building ? ['amenities'] : []),
    ...(desks?.building ? ['desks'] : []),
  ]
}

/** Where people are, and what is there. */
export function places(app: FastifyInstance, world: World) {
  function visible(user: User, id: Id): BuildingRecord {
    const record = world.of(createBuildings).get(id)
    if (!record || !maySee(user, id)) refuse(404, 'no such building')
    return record
  }

  app.get('/whereami', ({ session: { user } }): WhereamiReply => ({
    ...(user.buildingId ? { lastBuildingId: user.buildingId } : {}),
    ...(user.zoneId ? { lastZoneId: user.zoneId } : {}),
  }))

  app.get('/current_features', ({ session: { user } }) => featuresOf(world, user, user.buildingId))

  app.get('/building/_current', ({ session: { user } }) => statusOf(world, user) ?? refuse(404, 'no zone'))

  app.get<OfBuilding>('/building/:buildingId', ({ session, params }) => visible(session.user, params.buildingId))

  app.post<OfBuilding>('/building/:buildingId', ({ session: { user }, params }) => {
    const { id } = visible(user, params.buildingId)
    if (user.buildingId !== id) user.zoneId = undefined
    user.buildingId = id
    return {}
  })

  app.get<OfBuilding>('/location_data/:buildingId', ({ session: { user }, params }) => {
    const { id } = visible(user, params.buildingId)
    return {
      building: locations.find(building => building.id === id),
      visible_modes: modesOf(featuresOf(world, user, id)),
    }
  })

  app.get<{ Querystring: { campus?: Id } }>('/location_data', ({ session: { user }, query: { campus } }) => {
    const buildings = locations.filter(
      ({ id, campusBuildingId }) => maySee(user, id) && (!campus || id === campus || campusBuildingId === campus),
    )
    const modes = buildings.flatMap(({ id }) => modesOf(featuresOf(world, user, id)))
    return { buildings, visible_modes: [...new Set(modes)] }
  })

  return {
    place(userName: string, zoneId: Id | null, at?: XY): void {
      const user = findUser(world, userName)
      const placed = zoneId === null ? undefined : zones.get(zoneId)
      if (zoneId !== null && !placed) throw new Error(`no zone is called ${zoneId}`)
      const [x = 0, y = 0] = placed?.zone.shape.coordinates[0]?.[0] ?? []
      Object.assign(user, {
        buildingId: placed?.building.id,
        zoneId: placed?.zone.zoneID,
        at: at ?? { x: x + 60, y: y + 60 },
      })
    },
    features(buildingId: Id, change: CurrentFeatures): void {
      const changes = world.of(createFeatureChanges)
      changes.set(buildingId, { ...changes.get(buildingId), ...change })
    },
    building(buildingId: Id, change: Partial<BuildingRecord>): void {
      const buildings = world.of(createBuildings)
      const record = buildings.get(buildingId)
      if (!record) throw new Error(`no building is called ${buildingId}`)
      buildings.set(buildingId, { ...record, ...change })
    },
  }
}
