/*
 * Answers with the details of an amenity, found by id in a map that is built once from the seed
 * locations. The map keeps the floor and building next to each amenity, because the access check
 * and `ctlname` need them. Texts shared by all amenities of a kind come from `amenityKinds`.
 */
import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { AmenityReply } from '../../src/base/records/map'
import { throwHttpError } from '../middleware/error-response'
import { maySee } from '../places/buildings'
import { showPage } from '../pages/simple-page'
import { amenityKinds } from '../seed/amenity-kinds'
import { locations } from '../seed/locations'

const amenities = new Map(
  locations.flatMap(building =>
    building.floors.flatMap(floor =>
      floor.amenities.map(amenity => [amenity.id, { amenity, floor, building }] as const),
    ),
  ),
)

/** Route for the details of an amenity, such as a printer or a coffee station. */
export function amenityPages(app: FastifyInstance) {
  // Open, because a sandboxed preview frame sends no cookies.
  app.get('/coffee-of-the-week', { config: { open: true } }, (_request, reply) =>
    showPage(reply, 'Coffee of the week', '<p>A washed Sidamo with notes of lemon and black tea.</p>'),
  )

  app.get<{ Params: { id: Id } }>(
    '/v1/amenities/:id',
    ({ session: { user }, params, protocol, host }): AmenityReply => {
      const found = amenities.get(params.id)
      // An amenity in a building that the user may not see gets the same 404 as an unknown id, so
      // the reply does not reveal that it exists.
      if (!found || !maySee(user, found.building.id)) throwHttpError(404, 'no such amenity')
      const { amenity, floor, building } = found
      const { id, kind, visname, x, y, radius } = amenity
      // Every `kind` in the seed locations needs an entry here, even the empty one; otherwise this
      // destructuring throws.
      const { name, description, hours, link, page } = amenityKinds[kind]!
      // Absolute, and based on the host that the client itself used. Without a `page` it stays
      // falsy, and both custom content fields are left out below.
      const pageUrl = page && `${protocol}://${host}${page}`
      // An empty `kind` gives a `ctlname` such as `hq-3-other`, while `code` stays empty.
      return {
        id,
        visname,
        ctlname: `${building.shortname}-${floor.name}-${kind || 'other'}`,
        coords: { x, y },
        kind: { code: kind, name },
        radius,
        image: { url: `/media/places/${id}.svg` },
        ...(description ? { description } : {}),
        ...(hours ? { hours } : {}),
        ...(link ? { links: [{ id: `l-${id}`, ...link }] } : {}),
        ...(pageUrl ? { customContentUrl: pageUrl, customContentPreviewUrl: pageUrl } : {}),
      }
    },
  )
}
