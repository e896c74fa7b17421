import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import type { WhoamiReply } from '../../base/records/session'
import { useWhereami } from '../place/whereami-store'
import { useUserInfo } from '../user/user-info-store'
import { fetchBuildingById } from './load-location-data'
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
  await expect(useWhereami().fetch()).rejects.toThrow()
  expect(loaded).not.toHaveBeenCalled()

  server.replies['GET /whereami/'] = { lastBuildingId: 'b-hq' }
  await useWhereami().fetch()
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled())
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ 'Error Code': 502 }))

  server.replies[PATH] = { building: { id: 'b-hq', shortname: 'hq' } }
  await useWhereami().fetch()
  await vi.waitFor(() => expect(useLocationData().building).toBeDefined())
  server.replies[PATH] = 502
  await service.tryRefreshAll()
  expect(useLocationData()).toMatchObject({ status: 'responded', building: { id: 'b-hq', floors: [] } })
  expect(failed).toHaveBeenCalledTimes(1)
  expect(server.requests).toContain('GET /users//preferences/')
})

test('cuts off a slow refresh of the displayed building, but not a change of building', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  useUserInfo().replace({ location_data_timeout: 10_000 } as WhoamiReply)
  fakeServer({ [PATH]: { building: { id: 'b-hq', shortname: 'hq' } } })
  await fetchBuildingById('b-hq')
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) => new Promise((_, reject) => signal!.addEventListener('abort', reject)),
  )
  const ended: string[] = []
  for (const id of ['b-hq', 'b-works'])
    fetchBuildingById(id)
      .finally(() => ended.push(id))
      .catch(() => {})
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ended).toEqual(['b-hq'])
  vi.useRealTimers()
})
