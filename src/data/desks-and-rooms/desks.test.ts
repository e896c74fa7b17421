/*
 * Drives the desk subscriptions and their store through a fake stream: a test acquires desks,
 * answers or pushes data, and then checks the sent messages or the store. Time is faked because
 * the default window depends on the clock and the building's time zone. The stores and the stream
 * are set up anew before each test, and the shared WebSocket service is reset after it.
 */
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
/**
 * Berlin is one hour ahead of UTC in December, so its 21 December has begun and ends at 22:59:59
 * UTC.
 */
const today = { floorId: 'f3', start_date: second('2026-12-20T23:30:00Z'), end_date: second('2026-12-21T22:59:59Z') }

test('callers share one floor subscription, which uses the most recently requested time window', () => {
  const windows = () =>
    stream.messages().map(({ actionStr, requestMap }) => `${actionStr} ${String(requestMap?.['start_date'])}`)
  const releaseMap = acquireFloorDesks('f3')
  const releaseCard = acquireFloorDesks('f3')
  // The second caller adds a holder but leaves the params unchanged, so nothing more is sent.
  expect(stream.messages()).toEqual([
    expect.objectContaining({ actionStr: 'retrieve', requestMap: { ...today, subscribe: true } }),
  ])
  // Windows are given in milliseconds and sent in seconds, so 5000 becomes 5.
  const releaseSearch = acquireFloorDesks('f3', { start: 5000, end: 9000 })
  // A later caller without a window does not displace the explicit one.
  const releaseLate = acquireFloorDesks('f3')
  expect(windows().at(-1)).toBe('retrieve 5')
  releaseMap()
  releaseMap()
  // The card and the late caller still hold the floor, so losing the explicit window reopens the
  // default one instead of ending the subscription.
  releaseSearch()
  releaseCard()
  releaseLate()
  expect(windows()).toEqual([
    `retrieve ${today.start_date}`,
    `unsubscribe ${today.start_date}`,
    'retrieve 5',
    'unsubscribe 5',
    `retrieve ${today.start_date}`,
    `unsubscribe ${today.start_date}`,
  ])
})

test('a change to one desk recomputes only that desk, and the list is kept after unsubscribing', () => {
  const desks = useDesks()
  const release = acquireFloorDesks('f3')
  const hashableMap = today
  const entries = Array.from({ length: 800 }, (_, i) => ({
    id: `d${i}`,
    isBookable: true,
    events: [{ start: 1, end: 2 }],
  }))
  stream.respond(stream.messages()[0]!, { hashableMap, entries })
  const onCompute = vi.fn()
  const views = entries.map(({ id }) =>
    computed(() => {
      onCompute(id)
      return desks.find('f3', id)?.events.length
    }),
  )
  const total = () => views.reduce((sum, view) => sum + view.value!, 0)
  expect(total()).toBe(800)
  // Forgets the 800 first evaluations, so that only recomputations are counted below.
  onCompute.mockClear()
  const change = { ...entries[7]!, events: [] }
  stream.push('desk', { hashableMap, entries: [change] }, 'PATCH')
  expect(total()).toBe(799)
  // The copies are new objects with equal content. Entries are compared by value, so only d7,
  // which gets its event back, replaces its record.
  stream.push('desk', { hashableMap, entries: entries.map(entry => ({ ...entry })) })
  expect(total()).toBe(800)
  expect(onCompute.mock.calls).toEqual([['d7'], ['d7']])
  release()
  expect([desks.loaded('f3'), desks.bookableDesks('f3').length]).toEqual([false, 800])
})

test('at midnight resubscribes with the new day, except for floors with an explicit time window', async () => {
  followDesks()
  acquireFloorDesks('f3')
  acquireFloorDesks('f4', { start: 5000, end: 9000 })
  // Lets the watcher see the first end of day before the clock moves. Otherwise it would go
  // straight from false to the new end and skip the refresh, as it does whenever there was no
  // earlier end.
  await nextTick()
  // This is midnight in Berlin, the start of 22 December.
  vi.setSystemTime('2026-12-21T23:00:00Z')
  useTime().updateTime()
  await nextTick()
  const retrieves = stream.messages().filter(({ actionStr }) => actionStr === 'retrieve')
  expect(retrieves.map(({ requestMap }) => [requestMap?.['floorId'], requestMap?.['end_date']])).toEqual([
    ['f3', today.end_date],
    ['f4', 9],
    ['f3', today.end_date + 86400],
  ])
})

test('enables the desks layer of the map only while the floor has desks', async () => {
  followDesks()
  useCurrentLocation().update({ real: { floor: { id: 'f3' } as Floor } })
  acquireFloorDesks('f3')
  // The layer is updated in a watcher that runs after rendering, so the result can be read only
  // after a tick.
  const isOffered = async (...entries: object[]) => {
    stream.push('desk', { entries })
    await nextTick()
    return useMapEntities().layers.desks.enabled
  }
  stream.respond(stream.messages()[0]!, { entries: [] })
  expect([await isOffered({ id: 'd1' }), await isOffered()]).toEqual([true, false])
})

test('stops loading when the subscription times out or the stream is disabled', async () => {
  const desks = useDesks()
  const wait = () => [desks.loading('f3'), desks.settled('f3')]
  acquireFloorDesks('f3')
  expect(wait()).toEqual([true, false])
  // No reply has come by now, so the request counts as failed, which leaves nothing to wait for.
  await vi.advanceTimersByTimeAsync(120_000)
  expect(wait()).toEqual([false, true])
  await stream.connect()
  // Entries that are null or have no id are skipped, and a desk without events gets an empty list.
  stream.respond(stream.messages()[0]!, { entries: [null, { id: 'd1' }, { visname: 'Nobody' }] })
  expect([desks.loaded('f3'), desks.desksOnFloor('f3')]).toEqual([true, [{ id: 'd1', floorId: 'f3', events: [] }]])
  acquireDesk('f4', 'd2')
  desks.enabled = false
  acquireDesk('f4', 'd3')
  // d2 was still pending when the stream was disabled, while d3 never got a list. Both count as
  // settled, because the disabled stream overrides the status.
  expect(['d2', 'd3'].map(id => [desks.loading(id), desks.settled(id)])).toEqual([
    [false, true],
    [false, true],
  ])
  // These are the requests for f3 and d2; d3 sends none.
  expect(stream.messages().filter(({ actionStr }) => actionStr === 'retrieve')).toHaveLength(2)
})

test('a released floor counts as not loaded', () => {
  const release = acquireFloorDesks('f3')
  stream.respond(stream.messages()[0]!, { entries: [] })
  expect(useDesks().settled('f3')).toBe(true)
  release()
  // Releasing sets a status of its own, which is neither a reply nor a failure, so a later visitor
  // waits for fresh data.
  expect(useDesks().settled('f3')).toBe(false)
})
