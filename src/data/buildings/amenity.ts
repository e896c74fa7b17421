import { looseObject, nullish, number, optional, string } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import { http, request } from '../../base/http'
import type { Id } from '../../base/records/common'
import type { AmenityReply } from '../../base/records/map'
import { useLocationData } from './location-data-store'

const amenity = looseObject({
  coords: looseObject({ x: number(), y: number() }),
  kind: looseObject({ code: string(), name: optional(string(), '') }),
  image: nullish(looseObject({ url: string() })),
})

/** Something that stands on a floor: a printer, a first-aid box. Its picture is `AmenityIconService.iconUrl(kind)`. */
export const Amenity = {
  /** As the floor plan knows it. */
  find: (id: Id) => useLocationData().findAmenity({ id }),

  /** With all that the building tells of it. */
  async fetch(id: Id) {
    if (!id) throw new Error('invalid id')
    const reply = await request('json', 'GET', `/v1/amenities/${encodeURIComponent(id)}`)
    const { coords, kind, image, ...others } = parseReply<AmenityReply>(amenity, reply)
    return {
      ...others,
      ...coords,
      kind: kind.code,
      kindText: kind.name,
      imageFullUrl: image ? http.server + image.url : '',
    }
  },
}
