/*
 * Lists the neighborhoods of a floor and counts how many of their rooms and desks are free at one
 * moment. Both routes read the same seeded areas, and the second compares them with the bookings
 * held by `world`.
 */
import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { Neighborhood } from '../../src/base/records/map'
import { createBookings } from '../bookings/bookings'
import { throwHttpError } from '../middleware/error-response'
import { findFloor, maySee } from '../places/buildings'
import { seedNeighborhoods } from '../seed/neighborhoods'
import type { World } from '../world'

/** Routes for the neighborhoods of a floor and their desk and room availability. */
export function neighborhoods(app: FastifyInstance, world: World) {
  app.get<{ Params: { short: string; floor: string } }>(
    '/building/:short/floor/:floor/neighborhoods',
    ({ session: { user }, params }): Neighborhood[] => {
      const floor = findFloor(user, params)
      // Floors are compared by identity, so `findFloor` has to return the very object the seed
      // refers to; an equal copy would match nothing.
      return [...seedNeighborhoods.values()]
        .filter(area => area.floor === floor)
        .map(({ neighborhood }) => neighborhood)
    },
  )

  app.get<{ Querystring: { neighborhood?: Id; time?: string } }>(
    '/neighborhood/availability',
    ({ session: { user }, query }) => {
      const area = seedNeighborhoods.get(query.neighborhood ?? '')
      if (!area || !maySee(user, area.building.id)) throwHttpError(404, 'no such neighborhood')
      const { floor, rooms, desks } = area
      // The time arrives as text in epoch milliseconds. Without one the world's clock decides, and
      // text such as "noon" becomes NaN and gets a 400.
      const time = query.time ? Number(query.time) : world.clock.now()
      if (Number.isNaN(time)) throwHttpError(400, 'no such time')
      const bookings = world.of(createBookings)
      const free = (places: readonly { id: Id }[], booked: readonly { placeId: Id }[]) => {
        // The bookings cover the whole floor, so ones outside this neighborhood must not lower the
        // count. With places a, b and c and bookings for b, b and x, `available` is 2 and `total`
        // 3.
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
