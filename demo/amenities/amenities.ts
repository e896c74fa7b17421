import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { AmenityReply } from '../../src/base/records/map'
import { refuse } from '../conventions/refusal'
import { maySee } from '../places/buildings'
import { drawPart } from '../plans/tiles'
import { amenityKinds } from '../seed/amenity-kinds'
import { locations } from '../seed/locations'

interface OfAmenity {
  Params: { id: Id }
}

const amenities = new Map(
  locations.flatMap(building =>
    building.floors.flatMap(floor =>
      floor.amenities.map(amenity => [amenity.id, { amenity, floor, building }] as const),
    ),
  ),
)

/** What stands around in the building, each with a picture of its surroundings. */
export function amenityPages(app: FastifyInstance) {
  const find = (id: Id) => amenities.get(id) ?? refuse(404, 'no such amenity')

  app.get<OfAmenity>('/v1/amenities/:id', ({ session: { user }, params }): AmenityReply => {
    const { amenity, floor, building } = find(params.id)
    if (!maySee(user, building.id)) refuse(404, 'no such amenity')
    const { id, kind, visname, x, y, radius } = amenity
    const { name, description, hours, link } = amenityKinds[kind]!
    return {
      id,
      visname,
      ctlname: `${building.shortname}-${floor.name}-${kind || 'other'}`,
      coords: { x, y },
      kind: { code: kind, name },
      radius,
      image: { url: `/media/amenities/${id}.svg` },
      ...(description ? { description } : {}),
      ...(hours ? { hours } : {}),
      ...(link ? { links: [{ id: `l-${id}`, ...link }] } : {}),
    }
  })

  app.get<OfAmenity>('/media/amenities/:id.svg', { config: { open: true } }, ({ params }, reply) => {
    const { amenity, floor } = find(params.id)
    const { x, y } = amenity
    const light = `<circle cx="${x}" cy="${y}" r="60" style="fill:#ffc971;fill-opacity:.4;stroke:#ffc971;stroke-width:6"/>`
    return reply.type('image/svg+xml').send(drawPart(floor, [x - 400, y - 180, 800, 360], 3, light))
  })
  return {}
}
