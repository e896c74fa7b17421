/*
 * Checks the exit request and its normalised reply against a fake server, and which errors lead to
 * a toast.
 */
import { expect, test } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { HttpError } from '../../base/http'
import { getExit, showDirectionsError } from './directions-api'

test('getExit requests the route from the given point, and adds no waypoint at its end', async () => {
  // The waypoint lies exactly on the requested start (120, 0), so normalising adds no walking step
  // before it, and one waypoint remains.
  const waypoints = [{ x: 120, y: 0, prevEdgeType: null, nextEdgeType: 'WaylineKind' }]
  const buildings = [{ obfuscatedId: 7, floors: [{ obfuscatedId: 'f3', floorName: '3', waypoints }] }]
  const route = { totalDistance: 12, totalTravelTime: 9, buildings }
  fakeServer({ 'GET /v1/directions/exit?from_floor_id=f3&from_x=120&from_y=0': route })
  const { floors } = await getExit({ floor: { id: 'f3', name: '3' }, coordinates: { x: 120, y: 0 } })
  expect(floors).toMatchObject([{ id: 'f3', name: '3', buildingId: 7, count: 1, waypoints }])
})

// The code in the body decides, not the HTTP status. The last error has no body at all and must
// not throw.
test.each([
  [new HttpError(404, '/', { code: 5 }), ['directionsNoPermissions']],
  [new HttpError(500, '/', { code: 1 }), []],
  [new HttpError(0, '/'), []],
])('shows a toast only for the no-path error code: %s', (error, toasts) => {
  const shown: string[] = []
  const unsubscribe = on('toast.showToast', ({ id }) => shown.push(id))
  showDirectionsError(error)
  expect(shown).toEqual(toasts)
  unsubscribe()
})
