import { array, number, object, string } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import { emit } from '../../base/events'
import { HttpError, request } from '../../base/http'
import type { Id, XY } from '../../base/records/common'
import type { Route } from '../../base/records/map'
import { t } from '../../base/translator'
import { texts } from './texts'

const route = object({
  totalDistance: number(),
  totalTravelTime: number(),
  buildings: array(object({ obfuscatedId: string(), floors: array(object({ floorName: string() })) })),
})
/** What the server says when nothing connects two places. */
const NO_PATH = 5

/** The way from a spot to the nearest emergency exit. */
export async function getExit(from: { floorId: Id; coordinates: XY }): Promise<Route> {
  const { floorId, coordinates } = from
  const query = new URLSearchParams({
    from_floor_id: floorId,
    from_x: String(coordinates.x),
    from_y: String(coordinates.y),
  })
  return parseReply<Route>(route, await request('json', 'GET', `/v1/directions/exit?${query}`))
}

/** Other failures are told by whoever asked. */
export function showDirectionsError(error: unknown) {
  const body = error instanceof HttpError ? (error.body as { code?: number } | undefined) : undefined
  if (body?.code !== NO_PATH) return
  const description = t(texts.noPath)
  emit('toast.showToast', { id: 'directionsNoPermissions', description, icon: { name: 'alert' }, style: 'error' })
}
