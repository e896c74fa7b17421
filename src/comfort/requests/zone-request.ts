import { request } from '../../base/http'
import type { KnownLocation } from '../../data/status/location-info'

/** Posts a vote or a cancellation for the user's zone. The response is the zone's new status. */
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
