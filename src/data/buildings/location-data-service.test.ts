/*
 * Tests `LocationDataService` together with the loading functions and stores beneath it, with only
 * the network replaced. The first test follows the service from start to a failed refresh. The
 * other two use fake timers to compare a refresh, which has a time limit, with
 * `fetchBuildingById`, which waits on, and to check when a request is sent again.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { statusOf } from '../../base/http'
import type { WhoamiReply } from '../../base/records/session'
import { useWhereami } from '../place/whereami-store'
import { useUserInfo } from '../user/user-info-store'
import { fetchBuildingById, isLoadingBuilding, refreshBuilding } from './load-location-data'
import { LocationDataService } from './location-data-service'
import { useLocationData } from './location-data-store'

const PATH = 'GET /location_data/b-hq/'

test('loads the building once user and location are known, and keeps it when a refresh fails', async () => {
  setActivePinia(createPinia())
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const failed = vi.fn()
  on('AppLoadError', failed)
  const server = fakeServer({ [PATH]: 502 })
  const service = new LocationDataService()
  const loaded = vi.fn()
  void service.fetchAll().then(loaded)
  service.startPolling()
  useUserInfo().replace({} as WhoamiReply)
  // The server has no reply for the user's place yet, so the refresh that polling began keeps
  // waiting for it, and `fetchAll` stays pending.
  await expect(useWhereami().fetch()).rejects.toThrow()
  expect(loaded).not.toHaveBeenCalled()

  // Now the refresh goes on and gets the 502. `fetchAll` resolves all the same, and since no
  // building is in the store, `AppLoadError` is emitted.
  server.replies['GET /whereami/'] = { lastBuildingId: 'b-hq' }
  await useWhereami().fetch()
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled())
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ 'Error Code': 502 }))

  // No building has loaded so far, so the next answer about the user's place starts another
  // refresh.
  server.replies[PATH] = { building: { id: 'b-hq', shortname: 'hq' } }
  await useWhereami().fetch()
  await vi.waitFor(() => expect(useLocationData().building).toBeDefined())
  // With a building in the store, a failed refresh changes nothing on display and emits no second
  // `AppLoadError`.
  server.replies[PATH] = 502
  await service.tryRefreshAll()
  expect(useLocationData()).toMatchObject({ status: 'responded', building: { id: 'b-hq', floors: [] } })
  expect(failed).toHaveBeenCalledTimes(1)
  expect(server.requests).toContain('GET /users//preferences/')
})

test('gives up a refresh without a response, but not a change of building, and repeats its request', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  setActivePinia(createPinia())
  useUserInfo().replace({ location_data_timeout: 10_000 } as WhoamiReply)
  const requests: { respond: (reply: Response) => void; signal: AbortSignal; cache: unknown }[] = []
  vi.stubGlobal('fetch', (_: string, { signal, cache }: { signal: AbortSignal; cache: unknown }) => {
    // Each request stays open until the test responds or its signal is aborted.
    const reply = new Promise<Response>((respond, reject) => {
      requests.push({ respond, signal, cache })
      signal.addEventListener('abort', reject)
    })
    return reply
  })
  const isCutOff = () => requests.map(({ signal }) => signal.aborted)

  // The first choice of a building: the refresh that follows from the move shares its request.
  const refreshed = refreshBuilding('b-hq').catch(statusOf)
  // Both calls wait on one `BuildingLoad`. The refresh gives up after 10 seconds, but this caller
  // remains, so the request is not aborted.
  const change = fetchBuildingById('b-hq')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await refreshed).toBe(0)
  expect(isLoadingBuilding('b-hq')).toBe(true)
  expect(isCutOff()).toEqual([false])

  // The last request is 60 seconds old, above the 10-second limit for repeating, so this third
  // caller sends a second one. As the first is still pending, the second bypasses the cache.
  const again = fetchBuildingById('b-hq')
  requests[1]!.respond(new Response(JSON.stringify({ building: { id: 'b-hq', shortname: 'hq' } })))
  expect(await change).toMatchObject({ id: 'b-hq' })
  expect(await again).toBe(await change)
  expect(useLocationData().status).toBe('responded')

  // The earlier load has ended, so this starts a new one. Its only caller leaves after 10 seconds,
  // which cancels the request.
  const regular = refreshBuilding('b-hq').catch(statusOf)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await regular).toBe(0)
  // The first request was cut off when the second got its response, the third by the timeout.
  expect(isCutOff()).toEqual([true, false, true])
  expect(requests.map(({ cache }) => cache)).toEqual(['no-cache', 'no-store', 'no-cache'])
})

test('after an outage, the next poll of the user’s place repeats a lost request, but does not prolong a refresh', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  setActivePinia(createPinia())
  useUserInfo().replace({ location_data_timeout: 90_000 } as WhoamiReply)
  const reply = { building: { id: 'b-hq', shortname: 'hq' } }
  const server = fakeServer({ 'GET /whereami/': { lastBuildingId: 'b-hq' }, [PATH]: reply })
  new LocationDataService()
  await useWhereami().fetch()
  await vi.advanceTimersByTimeAsync(0)
  expect(useLocationData().building).toBeDefined()

  server.deferReply(PATH)
  const refreshed = refreshBuilding('b-hq').catch(statusOf)
  await vi.advanceTimersByTimeAsync(60_000)
  // This poll repeats the request, but the refresh still counts from its own start: 60 + 30 = 90
  // seconds, and it rejects.
  await useWhereami().fetch()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await refreshed).toBe(0)
  expect(isLoadingBuilding('b-hq')).toBe(false)

  // Without an alternative this call has no limit, so it is still waiting when the poll after 60
  // seconds repeats the request and gets the reply.
  const shown = fetchBuildingById('b-hq')
  await vi.advanceTimersByTimeAsync(60_000)
  server.replies[PATH] = reply
  await useWhereami().fetch()
  expect(await shown).toMatchObject({ id: 'b-hq' })
})
