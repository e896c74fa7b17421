import { array, looseObject } from 'valibot'
import { anyRecord, id, parsePartialReply } from '../../base/parse-reply'
import { emit } from '../../base/events'
import { HttpError, request } from '../../base/http'
import type { Id, XY } from '../../base/records/common'
import type { Route } from '../../base/records/map'
import { t } from '../../base/translator'
import { texts } from './texts'

const route = looseObject({ buildings: array(looseObject({ obfuscatedId: id, floors: array(anyRecord) })) })
/** The server's error code when no route connects two places. */
const NO_PATH = 5

/** Fetches the route from a position to the nearest emergency exit. */
export async function getExit(from: { floorId: Id; coordinates: XY }): Promise<Route> {
  const { floorId, coordinates } = from
  const query = new URLSearchParams({
    from_floor_id: floorId,
    from_x: String(coordinates.x),
    from_y: String(coordinates.y),
  })
  return parsePartialReply<Route>(route, await request('json', 'GET', `/v1/directions/exit?${query}`))
}

/** Shows a toast for the "no path" error only. The caller reports other failures. */
export function showDirectionsError(error: unknown) {
  const body = error instanceof HttpError ? (error.body as { code?: number } | undefined) : undefined
  if (body?.code !== NO_PATH) return
  const description = t(texts.noPath)
  emit('toast.showToast', { id: 'directionsNoPermissions', description, icon: { name: 'alert' }, style: 'error' })
}
