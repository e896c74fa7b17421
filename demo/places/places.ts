/*
 * Registers the HTTP routes through which a user looks up buildings, floors, zones and desk codes
 * and changes location, and returns functions that set the same state directly. A single building,
 * zone, floor or desk code that is unknown or hidden from the user gets a 404 either way. Moving
 * to a zone updates the session's user first, and the recent places and the status reply are then
 * derived from that user.
 */
import type { FastifyInstance } from 'fastify'
import type { Id, XY } from '../../src/base/records/common'
import type { CurrentFeatures } from '../../src/base/records/features'
import type { BuildingRecord, WhereamiReply } from '../../src/base/records/places'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { desks } from '../seed/desks'
import { locations, zones } from '../seed/locations'
import { findUser } from '../session/users'
import type { World } from '../world'
import { createBuildings, findBuilding, findZone, maySee } from './buildings'
import { createFeatureChanges, featuresOf } from './features'
import { addRecentPlace } from './moves'
import { statusOf } from './status'

interface OfBuilding {
  Params: { buildingId: Id }
}

/**
 * Translates feature flags into map modes, reading only the `building` scope. One flag can yield
 * several modes: `rooms: { building: true }` gives `room`, `roomOccupancy` and `calendarFeed`.
 */
function modesOf({ temperature, lighting, rooms, amenities, desks }: CurrentFeatures): string[] {
  return [
    ...(temperature?.building ? ['air'] : []),
    ...(lighting?.building ? ['light'] : []),
    ...(rooms?.building ? ['room', 'roomOccupancy', 'calendarFeed'] : []),
    ...(amenities?.building ? ['amenities'] : []),
    ...(desks?.building ? ['desks'] : []),
  ]
}

/** Routes for buildings, floors, zones and the user's location. */
export function places(app: FastifyInstance, world: World) {
  app.get('/whereami', ({ session: { user } }): WhereamiReply => ({
    ...(user.buildingId ? { lastBuildingId: user.buildingId } : {}),
    ...(user.zoneId ? { lastZoneId: user.zoneId } : {}),
  }))

  app.get('/current_features', ({ session: { user } }) => featuresOf(world, user, user.buildingId))

  // `statusOf` returns null for a user without a zone, which becomes a 404 here.
  app.get('/building/_current', ({ session: { user } }) => statusOf(world, user) ?? throwHttpError(404, 'no zone'))

  app.get<OfBuilding>('/building/:buildingId', ({ session, params }) =>
    findBuilding(world, session.user, params.buildingId),
  )

  app.post<OfBuilding>('/building/:buildingId', ({ session: { user }, params }) => {
    const { id } = findBuilding(world, user, params.buildingId)
    // Compare before `buildingId` is overwritten. A zone of another building must not survive the
    // switch, or `/whereami` would report a building and a zone that don't belong together.
    // Selecting the same building again keeps the zone.
    if (user.buildingId !== id) user.zoneId = undefined
    user.buildingId = id
    return {}
  })

  app.get<OfBuilding>('/location_data/:buildingId', ({ session: { user }, params }) => {
    const { id } = findBuilding(world, user, params.buildingId)
    // The building comes from the seed's `locations`, so changes made through `building` below
    // don't appear in this reply. The modes do follow feature overrides.
    return {
      building: locations.find(building => building.id === id),
      visible_modes: modesOf(featuresOf(world, user, id)),
    }
  })

  app.get<{ Querystring: { campus?: Id } }>('/location_data', ({ session: { user }, query: { campus } }) => {
    // A campus id matches the campus building itself as well as the buildings that refer to it.
    // Without `campus`, all buildings the user may see are returned.
    const buildings = locations.filter(
      ({ id, campusBuildingId }) => maySee(user, id) && (!campus || id === campus || campusBuildingId === campus),
    )
    const modes = buildings.flatMap(({ id }) => modesOf(featuresOf(world, user, id)))
    // Several buildings can contribute the same mode, so the set keeps one of each, in the order
    // of first appearance.
    return { buildings, visible_modes: [...new Set(modes)] }
  })

  app.get<OfBuilding>('/campus/:buildingId/buildings', ({ session: { user }, params }) => {
    const campus = findBuilding(world, user, params.buildingId)
    const buildings = [...world.of(createBuildings).values()]
    return {
      campus: { buildings: buildings.filter(({ id, campusBuildingId }) => [id, campusBuildingId].includes(campus.id)) },
    }
  })

  app.get<{ Params: { short: string; zoneKey: string } }>(
    '/building/:short/zone/:zoneKey',
    ({ session: { user }, params }) => ({ location: { shape: findZone(user, params).zone.shape } }),
  )

  app.post<{ Params: { short: string; zoneKey: string } }>(
    '/building/:short/zone/:zoneKey',
    ({ session: { user }, params, body }) => {
      const { zone, building } = findZone(user, params)
      const { coord_x: x, coord_y: y } = fieldsOf(body)
      // Checking the type rather than truthiness accepts 0 as a coordinate. The user is still
      // unchanged at this point, so a rejected request leaves the old location in place.
      if (typeof x !== 'number' || typeof y !== 'number') throwHttpError(400, 'coord_x and coord_y')
      Object.assign(user, { buildingId: building.id, zoneId: zone.zoneID, at: { x, y } })
      // This must follow the assignment, because both `addRecentPlace` and `statusOf` read the
      // zone and position from the user.
      addRecentPlace(world, user)
      return statusOf(world, user)
    },
  )

  app.get<{ Params: { floorId: Id } }>('/floor/:floorId/building', ({ session: { user }, params: { floorId } }) => {
    const building = locations.find(({ floors }) => floors.some(({ id }) => id === floorId))
    if (!building || !maySee(user, building.id)) throwHttpError(404, 'no such floor')
    return { buildingId: building.id }
  })

  // A desk's QR code contains the desk id.
  app.get<{ Params: { code: Id } }>('/v1/qrcode/:code', ({ session: { user }, params: { code } }) => {
    const desk = desks.get(code)
    if (!desk || !maySee(user, desk.building.id)) throwHttpError(404, 'no such code')
    return { floorId: desk.floor.id, coords: { x: desk.x, y: desk.y } }
  })

  return {
    // Moves a user without an access check and without adding a recent place. A null zone clears
    // the building and zone, while an unknown one throws before anything changes.
    place(userName: string, zoneId: Id | null, at?: XY): void {
      const user = findUser(world, userName)
      const placed = zoneId === null ? undefined : zones.get(zoneId)
      if (zoneId !== null && !placed) throw new Error(`Unknown zone: ${zoneId}`)
      // The default position adds 60 to both coordinates of the outline's first point, so 100, 200
      // becomes 160, 260. Without a zone it is 60, 60.
      const [x = 0, y = 0] = placed?.zone.shape.coordinates[0]?.[0] ?? []
      Object.assign(user, {
        buildingId: placed?.building.id,
        zoneId: placed?.zone.zoneID,
        at: at ?? { x: x + 60, y: y + 60 },
      })
    },
    features(buildingId: Id, change: CurrentFeatures): void {
      const changes = world.of(createFeatureChanges)
      // Successive calls add up by feature name, but a repeated name replaces its earlier scopes
      // entirely.
      changes.set(buildingId, { ...changes.get(buildingId), ...change })
    },
    building(buildingId: Id, change: Partial<BuildingRecord>): void {
      const buildings = world.of(createBuildings)
      const record = buildings.get(buildingId)
      if (!record) throw new Error(`Unknown building: ${buildingId}`)
      buildings.set(buildingId, { ...record, ...change })
    },
  }
}
