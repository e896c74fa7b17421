/*
 * Serves SVG pictures of single rooms and amenities, cut from the same floor drawing as the map
 * tiles. `spots` is filled once, when the module loads, and the route only reads it. The route
 * centres a crop on the box stored for the id and has drawPart lay the highlight on top.
 */
import type { FastifyInstance } from 'fastify'
import type { Id, Polygon } from '../../src/base/records/common'
import type { Floor } from '../../src/base/records/places'
import { throwHttpError } from '../middleware/error-response'
import type { Box } from '../seed/floor-plan'
import { locations } from '../seed/locations'
import { drawPart } from './tiles'

interface Spot {
  floor: Floor
  box: Box
  /** The corner radius of the highlight. */
  round: number
}

/**
 * Treats the first and third points as opposite corners, so the ring must be an upright rectangle
 * starting at its smallest x and y. Points (10, 20), (50, 20), (50, 80) give [10, 20, 40, 60].
 */
function boxOf({ coordinates }: Polygon): Box {
  const [[x, y], , [right, bottom]] = coordinates[0] as [[number, number], number[], [number, number]]
  return [x, y, right - x, bottom - y]
}

const spots: ReadonlyMap<Id, Spot> = new Map(
  locations.flatMap(({ floors }) =>
    floors.flatMap((floor): [Id, Spot][] => [
      ...(floor.locations.room ?? []).map(({ zoneID, shape }): [Id, Spot] => [
        zoneID,
        { floor, box: boxOf(shape), round: 0 },
      ]),
      ...floor.amenities.map(({ id, x, y }): [Id, Spot] => [id, { floor, box: [x - 60, y - 60, 120, 120], round: 60 }]),
    ]),
  ),
)

/** Route for room and amenity images: a crop of the floor plan with the place highlighted. */
export function picturesOfPlaces(app: FastifyInstance) {
  app.get<{ Params: { id: Id } }>('/media/places/:id.svg', { config: { open: true } }, ({ params }, reply) => {
    const { floor, box, round } = spots.get(params.id) ?? throwHttpError(404, 'no such picture')
    const [x, y, w, h] = box
    // Multiplying can only darken, so lines and labels stay visible although the highlight is
    // painted over them.
    const light = `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${round}" style="fill:#ffe3a8;mix-blend-mode:multiply"/>`
    // An amenity at (1000, 500) has the box [940, 440, 120, 120] and gets the crop [600, 320, 800,
    // 360].
    const around: Box = [x + w / 2 - 400, y + h / 2 - 180, 800, 360]
    return reply
      .type('image/svg+xml')
      .header('cache-control', 'max-age=3600')
      .send(drawPart(floor, around, 3, light))
  })
}
