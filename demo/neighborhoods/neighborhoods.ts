import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { Neighborhood } from '../../src/base/records/map'
import { createBookings } from '../bookings/bookings'
import { refuse } from '../middleware/error-response'
import { findFloor, maySee } from '../places/buildings'
import { seedNeighborhoods } from '../seed/neighborhoods'
import type { World } from '../world'

/** The neighborhoods of a floor, and how much of one can still be had. */
export function neighborhoods(app: FastifyInstance, world: World) {
  app.get<{ Params: { short: string; floor: string } }>(
    '/building/:short/floor/:floor/neighborhoods',
    ({ session: { user }, params }): Neighborhood[] => {
      const floor = findFloor(user, params)
      return [...seedNeighborhoods.values()]
        .filter(quarter => quarter.floor === floor)
        .map(({ neighborhood }) => neighborhood)
    },
  )

  app.get<{ Querystring: { neighborhood?: Id; time?: string } }>(
    '/neighborhood/availability',
    ({ session: { user }, query }) => {
      const quarter = seedNeighborhoods.get(query.neighborhood ?? '')
      if (!quarter || !maySee(user, quarter.building.id)) refuse(404, 'no such neighborhood')
      const { floor, rooms, desks } = quarter
      const time = query.time ? Number(query.time) : world.clock.now()
      if (Number.isNaN(time)) refuse(400, 'no such time')
      const bookings = world.of(createBookings)
      const free = (places: readonly { id: Id }[], booked: readonly { placeId: Id }[]) => {
        const taken = new Set(booked.map(({ placeId }) => placeId))
        return { availability: { available: places.filter(({ id }) => !taken.has(id)).length, total: places.length } }
      }
      return {
        rooms: free(rooms, bookings.ofRooms(floor.id, time, time + 1)),
        desks: free(desks, bookings.ofDesks(floor.id, time, time + 1)),
      }
    },
  )
}
