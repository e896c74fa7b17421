import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { computed, nextTick } from 'vue'
import { useMapEntities } from '../app/map-entities-store'
import type { Floor } from '../buildings/location-data'
import { useCurrentBuilding } from '../place/current-building-store'
import { useCurrentLocation } from '../location/current-location-store'
import { fakeStream } from '../stream/fake-stream'
import { websocketService } from '../stream/websocket-service'
import { useTime } from '../time-store'
import { useDesks } from './desks-store'
import { acquireDesk, acquireFloorDesks, followDesks } from './floor-subscriptions'

let stream: ReturnType<typeof fakeStream>

beforeEach(async () => {
  // In Berlin it is half past midnight.
  vi.useFakeTimers({ now: new Date('2026-12-20T23:30:00Z') })
  setActivePinia(createPinia())
  useCurrentBuilding().replace({ tz: 'Europe/Berlin' })
  stream = fakeStream()
  await stream.connect()
})
afterEach(() => {
  websocketService.reset()
  vi.useRealTimers()
})

const second = (time: string) => Date.parse(time) / 1000
const today = { floorId: 'f3', start_date: second('2026-12-20T23:30:00Z'), end_date: second('2026-12-21T22:59:59Z') }

test('a floor is followed once for all, with the window of the newest who has a wish', () => {
  const windows = () =>
    stream.messages().map(({ actionStr, requestMap }) => `${actionStr} ${String(requestMap?.['start_date'])}`)
  const endMap = acquireFloorDesks('f3')
  const endCard = acquireFloorDesks('f3')
  expect(stream.messages()).toEqual([
    expect.objectContaining({ actionStr: 'retrieve', requestMap: { ...today, subscribe: true } }),
  ])
  const endSearch = acquireFloorDesks('f3', { start: 5000, end: 9000 })
  const endLate = acquireFloorDesks('f3')
  expect(windows().at(-1)).toBe('retrieve 5')
  endMap()
  endMap()
  endSearch()
  endCard()
  endLate()
  expect(windows()).toEqual([
    `retrieve ${today.start_date}`,
    `unsubscribe ${today.start_date}`,
    'retrieve 5',
    'unsubscribe 5',
    `retrieve ${today.start_date}`,
    `unsubscribe ${today.start_date}`,
  ])
})

test('one desk that changes costs one desk, and the last list stays to be seen', () => {
  const desks = useDesks()
  const end = acquireFloorDesks('f3')
  const hashableMap = today
  const entries = Array.from({ length: 800 }, (_, i) => ({
    id: `d${i}`,
    isBookable: true,
    events: [{ start: 1, end: 2 }],
  }))
  stream.answer(stream.messages()[0]!, { hashableMap, entries })
  const work = vi.fn()
  const views = entries.map(({ id }) =>
    computed(() => {
      work(id)
      return desks.find('f3', id)?.events.length
    }),
  )
  const total = () => views.reduce((sum, view) => sum + view.value!, 0)
  expect(total()).toBe(800)
  work.mockClear()
  const change = { ...entries[7]!, events: [] }
  stream.push('desk', { hashableMap, entries: [change] }, 'PATCH')
  expect(total()).toBe(799)
  stream.push('desk', { hashableMap, entries: entries.map(entry => ({ ...entry })) })
  expect(total()).toBe(800)
  expect(work.mock.calls).toEqual([['d7'], ['d7']])
  end()
  expect([desks.loaded('f3'), desks.bookableDesks('f3').length]).toEqual([false, 800])
})

test('at midnight a floor gets the new day, and a chosen window stays', async () => {
  followDesks()
  acquireFloorDesks('f3')
  acquireFloorDesks('f4', { start: 5000, end: 9000 })
  vi.setSystemTime('2026-12-21T23:00:00Z')
  useTime().updateTime()
  await nextTick()
  const asked = stream.messages().filter(({ actionStr }) => actionStr === 'retrieve')
  expect(asked.map(({ requestMap }) => [requestMap?.['floorId'], requestMap?.['end_date']])).toEqual([
    ['f3', today.end_date],
    ['f4', 9],
    ['f3', today.end_date + 86400],
  ])
})

test('the map offers desks where there are some', async () => {
  followDesks()
  useCurrentLocation().update({ real: { floor: { id: 'f3' } as Floor } })
  acquireFloorDesks('f3')
  const isOffered = async (...entries: object[]) => {
    stream.push('desk', { entries })
    await nextTick()
    return useMapEntities().layers.desks.enabled
  }
  stream.answer(stream.messages()[0]!, { entries: [] })
  expect([await isOffered({ id: 'd1' }), await isOffered()]).toEqual([true, false])
})

test('nobody waits for what will not come', async () => {
  const desks = useDesks()
  const wait = () => [desks.loading('f3'), desks.settled('f3')]
  acquireFloorDesks('f3')
  expect(wait()).toEqual([true, false])
  await vi.advanceTimersByTimeAsync(120_000)
  expect(wait()).toEqual([false, true])
  await stream.connect()
  stream.answer(stream.messages()[0]!, { entries: [null, { id: 'd1' }, { visname: 'Nobody' }] })
  expect([desks.loaded('f3'), desks.desksOnFloor('f3')]).toEqual([true, [{ id: 'd1', floorId: 'f3', events: [] }]])
  acquireDesk('f4', 'd2')
  desks.enabled = false
  acquireDesk('f4', 'd3')
  expect(['d2', 'd3'].map(id => [desks.loading(id), desks.settled(id)])).toEqual([
    [false, true],
    [false, true],
  ])
  expect(stream.messages().filter(({ actionStr }) => actionStr === 'retrieve')).toHaveLength(2)
})
