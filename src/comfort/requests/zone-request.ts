import { request } from '../../base/http'
import type { KnownLocation } from '../../data/status/location-info'
import { parseStatusResponse } from '../../data/status/status-reply'

/** Posts a vote or a cancellation for the user's zone. The response is the zone's new status. */
export async function postToZone(
  { building, zoneID }: KnownLocation,
  action: 'complain' | 'cancel',
  rest = '',
  timeout?: number,
) {
  const zone = `id:${encodeURIComponent(zoneID)}`
  const path = `/building/${encodeURIComponent(building.shortname)}/${action}/${zone}/${rest}`
  return parseStatusResponse(await request('host', 'POST', path, timeout === undefined ? {} : { timeout }))
}
