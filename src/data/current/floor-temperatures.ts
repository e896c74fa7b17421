/*
 * Loads zone temperatures for the displayed floor, both periodically and when the floor changes.
 * Both triggers go through `refresh`, which asks the cache for a promise and publishes the result
 * if no newer refresh has begun. Nothing is requested until `startPolling` is called.
 */
import { fallback, nullish, number, pipe, record, string, transform } from 'valibot'
import { shallowRef, watch } from 'vue'
import { parseReply, withoutNulls } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import { Poller } from '../../base/poller'
import type { Id } from '../../base/records/common'
import { trackHttpError } from '../app/transform-http-error'
import { useCurrentFloor } from '../location/current-location-store'
import { encode } from '../place/tiles-path'

type Temperatures = Readonly<Record<Id, number>>

/**
 * A value that is neither a number nor null becomes null and is then dropped, so one bad zone does
 * not reject the whole reply.
 */
const byZone = pipe(record(string(), fallback(nullish(number(), null), null)), transform(withoutNulls))

const PERIOD = 7 * 60 * 1000
/** Slightly shorter than the period, so that the next poll does not hit the cache. */
const CACHE_TTL = PERIOD - 1000

/** Polls the air zone temperatures of the displayed floor, in °F. Each floor is cached for seven minutes. */
export function createFloorTemperatures() {
  const temperatures = shallowRef<Temperatures>()
  const cache = new Map<string, { requestedAt: number; response: Promise<Temperatures> }>()
  const beginRequest = createRequestGuard()

  function fetchCached(path: string): Promise<Temperatures> {
    const cached = cache.get(path)
    // Age counts from the request, not the reply. A poll 420,000 ms later is past the 419,000 ms
    // limit and fetches again, while a request still under way is shared through its promise.
    if (cached && Date.now() - cached.requestedAt < CACHE_TTL) return cached.response
    const response = request('host', 'GET', path).then(reply => parseReply(byZone, reply))
    cache.set(path, { requestedAt: Date.now(), response })
    // A failure must not stay cached, or retries would get the same rejection until the entry
    // expired. Callers still see the error through `response`.
    response.catch(() => cache.delete(path))
    return response
  }

  async function refresh() {
    const { data } = useCurrentFloor()
    if (!data) return
    // Cached replies take a turn too, so a slower request for the previous floor cannot overwrite
    // them.
    const isNewest = beginRequest()
    const [short, floor] = [data.buildingShortname, data.name].map(encode)
    try {
      const reply = await fetchCached(`/building/${short}/floor/${floor}/temperatures/`)
      if (isNewest()) temperatures.value = reply
    } catch (error) {
      trackHttpError('Temperature Fetch Error', error)
    }
  }

  const poller = new Poller(refresh, () => PERIOD)
  watch(
    () => useCurrentFloor().id,
    () => poller.running && void refresh(),
  )
  return { temperatures, startPolling: () => void poller.restart() }
}
