/*
 * Exercises the store's request handling against a fake server: sharing and repeating floor
 * requests, and discarding an availability response that a newer request has overtaken. Each test
 * starts with a fresh Pinia, so no stored floor or pending request carries over.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { useNeighborhoods } from './neighborhoods-store'

beforeEach(() => void setActivePinia(createPinia()))

test('a floor is requested again after a failure, but never after a success', async () => {
  const server = fakeServer({})
  const fetchFloor = () => useNeighborhoods().fetchFloor({ buildingShortname: 'hq', floor: { id: 'f3', name: '3' } })
  // No reply is registered yet, so this request fails and the store must forget it.
  await expect(fetchFloor()).rejects.toBeDefined()

  server.replies['GET /building/hq/floor/3/neighborhoods/'] = [{ id: 'n1', color: 'aabbcc' }]
  await Promise.all([fetchFloor(), fetchFloor()])
  expect(await fetchFloor()).toEqual([{ id: 'n1', color: '#aabbcc' }])
  // One failure plus one success: the two concurrent calls share a promise, and the last call
  // reuses it.
  expect(server.requests).toHaveLength(2)
})

test('a late response for an earlier hour does not replace that of the chosen hour', async () => {
  const toResponse = (available: number) => {
    const counts = { availability: { available, total: 9 } }
    return { rooms: counts, desks: counts }
  }
  const server = fakeServer({ 'GET /neighborhood/availability/?neighborhood=n1&time=2': toResponse(2) })
  const respond = server.deferReply('GET /neighborhood/availability/?neighborhood=n1&time=1')
  const store = useNeighborhoods()

  // Its reply is held back until the one for time 2 is stored, so the older request finishes last.
  const stale = store.fetchAvailability('n1', 1)
  await store.fetchAvailability('n1', 2)
  respond(toResponse(1))
  await stale

  expect([store.futureAvailability.get('n1'), store.isNbhdLoading('n1')]).toEqual([toResponse(2), false])
})
