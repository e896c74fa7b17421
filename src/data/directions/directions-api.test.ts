import { expect, test } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { HttpError } from '../../base/http'
import { getExit, showDirectionsError } from './directions-api'

test('the way out begins where the user is', async () => {
  const way = { totalDistance: 12, totalTravelTime: 9, buildings: [] }
  fakeServer({ 'GET /v1/directions/exit?from_floor_id=f3&from_x=120&from_y=0': way })
  expect(await getExit({ floorId: 'f3', coordinates: { x: 120, y: 0 } })).toEqual(way)
})

test.each([
  [new HttpError(404, '/', { code: 5 }), ['directionsNoPermissions']],
  [new HttpError(500, '/', { code: 1 }), []],
  [new HttpError(0, '/'), []],
])('%s is told once', (error, toasts) => {
  const shown: string[] = []
  const forget = on('toast.showToast', ({ id }) => shown.push(id))
  showDirectionsError(error)
  expect(shown).toEqual(toasts)
  forget()
})
