import { fallback, looseObject, optional, string } from 'valibot'
import { anyRecord, listOf, parsePartialReply } from '../../base/parse-reply'
import { http, request } from '../../base/http'
import type { Id } from '../../base/records/common'
import type { AmenityReply } from '../../base/records/map'
import { useLocationData } from './location-data-store'

const amenity = looseObject({
  coords: anyRecord,
  kind: looseObject({ code: fallback(string(), ''), name: fallback(string(), '') }),
  image: fallback(optional(looseObject({ url: string() })), undefined),
  links: listOf(looseObject({ url: string(), title: fallback(string(), '') })),
})

/** A facility on a floor, such as a printer or a first-aid box. Its icon is `AmenityIconService.iconUrl(kind)`. */
export const Amenity = {
  /** Looks up the summary in the loaded floor data. */
  find: (id: Id) => useLocationData().findAmenity({ id }),

  /** Fetches the full details from the server. */
  async fetch(id: Id) {
    if (!id) throw new Error('invalid id')
    const reply = await request('json', 'GET', `/v1/amenities/${encodeURIComponent(id)}`)
    const { coords, kind, image, ...others } = parsePartialReply<AmenityReply>(amenity, reply)
    return {
      ...others,
      ...coords,
      kind: kind.code,
      kindText: kind.name,
      imageFullUrl: image?.url ? http.server + image.url : '',
    }
  },
}
