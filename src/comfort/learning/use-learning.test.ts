/*
 * Tests when learning data is fetched, and which reply ends up in the store. The first test drives
 * the real poller with fake timers: `sit` feeds a status reply into the status poller, and the
 * zone in it decides what is requested. The second calls the store directly to make two replies
 * arrive in the wrong order.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { StatusAPIPoller } from '../../data/status/status-api-poller'
import { useLearningData } from './learning-data-store'
import { useLearningDataPoll, useLearning } from './use-learning'

const NINE = 9 * 3_600_000
const learned = (low: number) => ({ zone: { low: [[0, low]], high: [[0, 74]] }, bldg_time: NINE })
const path = (zone: string) => `GET /building/hq/temp_prefs/id:${zone}/?user=1`

test('fetches the learning data when the air zone changes, and every ten minutes', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const server = fakeServer({ [path('za-1')]: learned(68), [path('za-2')]: learned(70) })
  const statusAPIPoller = new StatusAPIPoller()
  const sit = async (mode: string, zone: string, others: object, temperature = 70) => {
    statusAPIPoller.processStatusResponse({
      mode,
      location: { zone_id: zone, other_mode_zones: others },
      building: { id: 'b-hq', shortname: 'hq', fullname: 'Birch House' },
      temperatures: { temperature },
    })
    // Advancing by 0 ms lets the watcher and the pending replies finish without moving the clock.
    await vi.advanceTimersByTimeAsync(0)
    return useLearningData().data.zone?.low[0]![1]
  }
  // Empties the log, so each check sees only the requests made since the previous one.
  const takeRequests = () => server.requests.splice(0).filter(address => address.includes('temp_prefs'))
  let learning: ReturnType<typeof useLearning>
  const open = () =>
    mount(
      { setup: () => (useLearningDataPoll(), (learning = useLearning()), () => null) },
      {
        global: {
          provide: { [servicesKey as symbol]: { StatusAPIPoller: statusAPIPoller } as unknown as ServiceRegistry },
        },
      },
    )

  const page = open()
  expect(await sit('air', 'za-1', {})).toBe(68)
  expect(learning!.building.value.time, 'uses the building clock').toBe(NINE)
  await sit('air', 'za-1', {}, 70.1)
  expect(takeRequests()).toEqual([path('za-1')])
  // Eleven status replies with new temperatures must neither trigger a fetch nor put off the one
  // due after ten minutes.
  for (let minute = 0; minute < 11; minute++) {
    await sit('air', 'za-1', {}, 71 + minute / 10)
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(takeRequests()).toEqual([path('za-1')])
  // In light mode the air zone comes from `other_mode_zones`.
  expect(await sit('light', 'zl-1', { air: 'za-2' })).toBe(70)
  // There is no reply for this zone yet. The data of the previous zone must be gone rather than
  // shown for the wrong zone.
  expect(await sit('air', 'za-3', {})).toBeUndefined()
  server.replies[path('za-3')] = learned(66)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await sit('air', 'za-3', {}), 'a failed request is retried soon').toBe(66)
  expect(await sit('light', 'zl-2', {})).toBeUndefined()
  expect(takeRequests()).toEqual([path('za-2'), path('za-3'), path('za-3')])
  await sit('air', 'za-2', {})
  takeRequests()
  page.unmount()
  const again = open()
  // The store outlives the page, so the new poll finds data that is still fresh. 500 s stay below
  // the period of 600 s.
  await vi.advanceTimersByTimeAsync(500_000)
  again.unmount()
  expect(takeRequests(), 'no refetch when the page reopens within ten minutes').toEqual([])
  vi.useRealTimers()
})

test('ignores a stale response for the previous zone', async () => {
  setActivePinia(createPinia())
  const respond = fakeServer({ [path('za-2')]: learned(70) }).deferReply(path('za-1'))
  const store = useLearningData()
  const first = store.fetch('hq', 'za-1')
  // Starting this request makes the first one outdated, although its reply arrives last.
  await store.fetch('hq', 'za-2')
  respond(learned(68))
  await first
  expect(store.data.zone?.low[0]![1]).toBe(70)
})
