import { request } from '../../base/http'
import type { KnownLocation } from '../../data/status/location-info'

/** Asks the building for something in the user's zone; the answer tells how the zone stands then. */
export function postToZone(
  { building, zoneID }: KnownLocation,
  action: 'complain' | 'cancel',
  rest = '',
  timeout?: number,
) {
  const zone = `id:${encodeURIComponent(zoneID)}`
  const path = `/building/${encodeURIComponent(building.shortname)}/${action}/${zone}/${rest}`
  return request<unknown>('host', 'POST', path, timeout === undefined ? {} : { timeout })
}
