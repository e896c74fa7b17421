/*
 * Fetches routes from the server and reports the one failure that has its own message. Both
 * fetchers turn their endpoints into query parameters, share one request and parse step, and pass
 * the reply to normalizeDirectionsPath, which throws if the route is empty.
 */
import { array, looseObject } from 'valibot'
import { emit } from '../../base/events'
import { HttpError, request } from '../../base/http'
import { id, parsePartialReply, point } from '../../base/parse-reply'
import type { Route } from '../../base/records/map'
import { t } from '../../base/translator'
import { normalizeDirectionsPath, type NormalizedPath } from './directions-path'
import type { DirectionsEndpoint, EndpointName } from './endpoint'
import { texts } from './texts'

type Point = Pick<DirectionsEndpoint, 'floor' | 'coordinates'>

/**
 * Names just the ids and waypoints; looseObject lets other fields, such as totalDistance, through
 * unchecked.
 */
const floor = looseObject({ obfuscatedId: id, waypoints: array(point) })
const route = looseObject({ buildings: array(looseObject({ obfuscatedId: id, floors: array(floor) })) })
/** The server's error code when no route connects two places. */
const NO_PATH = 5
export const NO_PATH_TOAST = 'directionsNoPermissions'

/**
 * For "from", floor f3 and point (120, 0) this gives from_floor_id=f3, from_x=120 and from_y=0.
 */
const toParams = (end: EndpointName, { floor, coordinates }: Point) => ({
  [`${end}_floor_id`]: floor.id,
  [`${end}_x`]: String(coordinates.x),
  [`${end}_y`]: String(coordinates.y),
})

async function fetchRoute(kind: 'path' | 'exit', params: Record<string, string>): Promise<Route> {
  const url = `/v1/directions/${kind}?${new URLSearchParams(params)}`
  return parsePartialReply<Route>(route, await request('json', 'GET', url))
}

export async function getPath(from: Point, to: Point, isStepFree: boolean): Promise<NormalizedPath> {
  const params = { ...toParams('from', from), ...toParams('to', to), accessibility: isStepFree ? '100' : '0' }
  return normalizeDirectionsPath(await fetchRoute('path', params), from.coordinates, to.coordinates)
}

/** Fetches the route to the nearest emergency exit. */
export async function getExit(from: Point): Promise<NormalizedPath> {
  // No end point is passed, as the caller does not know the exit, so the route ends at the
  // server's last waypoint.
  return normalizeDirectionsPath(await fetchRoute('exit', toParams('from', from)), from.coordinates)
}

/** Shows a toast for the "no path" error only, and returns whether it did. The caller reports other failures. */
export function showDirectionsError(error: unknown): boolean {
  // The cast is not checked at run time; a missing body simply yields no code.
  const body = error instanceof HttpError ? (error.body as { code?: number } | undefined) : undefined
  if (body?.code !== NO_PATH) return false
  const description = t(texts.errorNotFound)
  emit('toast.showToast', { id: NO_PATH_TOAST, description, icon: { name: 'alert' }, style: 'error' })
  return true
}
