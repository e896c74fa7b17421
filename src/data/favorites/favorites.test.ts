/*
 * Tests the favourites and recents stores over a fake stream, with real location stores supplying
 * the user's place. A test typically initialises a store, connects the stream and answers its
 * first message; the place may be set before or after that. Enriched entries are then checked on
 * the store, and outgoing changes are read back from the frames the stream recorded.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../base/events'
import type { VerboseLocation } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentLocation, type Place } from '../location/current-location-store'
import { fakeStream } from '../stream/fake-stream'
import { websocketService } from '../stream/websocket-service'
import { FavoritesStore, retrieveFavorites } from './favorites'
import { RecentsStore } from './recents'

let stream: ReturnType<typeof fakeStream>

// Timers are faked first, so those started later in a test are under its control.
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  stream = fakeStream()
})
// The service is shared by all tests here, so its state must not leak into the next one.
afterEach(() => {
  websocketService.reset()
  vi.useRealTimers()
})

const building = { id: 'b-hq', shortname: 'hq' }
const zone = (zoneID: string, mode: string) => ({ location: { zoneID, mode }, floor: { name: '3' }, building })
/**
 * The user is in za1 and in its room zr1. za2 is a known zone elsewhere, and za9 is left out on
 * purpose, to stand for an unknown zone.
 */
const zones = { za1: zone('za1', 'air'), za2: zone('za2', 'air'), zr1: zone('zr1', 'room') }

/** Puts the user in an air zone and a room, while they browse another place. */
function setUserLocation() {
  useLocationData().verboseLocationIDHash = zones as unknown as Record<string, VerboseLocation>
  const place = {
    building,
    floor: { name: '3' },
    zone: { zoneID: 'za1', mode: 'air', otherModeZones: { room: 'zr1' }, coordinates: { x: 10, y: 20 } },
  }
  // The browsed place is empty, so a match must come from the real one.
  useCurrentLocation().update({ real: place as unknown as Place, browsed: {} })
}

const spot = { x: 1, y: 2, locationId: 'za2' }
/**
 * Note that locationId stays "za2" unless overridden: location("za1") has itemId "za1" but
 * locationId "za2". The enriched entry is expected to take its locationId from itemId.
 */
const location = (itemId: string, more = {}) => ({ ...spot, id: `fv-${itemId}`, itemType: 'location', itemId, ...more })
/**
 * Swallows rejections of changes whose outcome a test does not await.
 */
const noop = () => {}
/**
 * One inner array per frame, holding a pair of action and payload for each message in it.
 */
const changes = () => stream.frames().map(frame => frame.map(({ actionStr, requestMap }) => [actionStr, requestMap]))

// Equal coordinates are enough to match: the spot is saved in za2, yet at the user's (10, 20) it
// counts as current. The unknown zone has the same coordinates and still does not match.
test.each([
  ['the zone', location('za1'), { isCurrentLocation: true, isCurrentPrioritizedZone: false }],
  ['the room', location('zr1'), { isCurrentLocation: false, isCurrentPrioritizedZone: true }],
  ['the spot', location('za2', { x: 10, y: 20 }), { isCurrentLocation: true }],
  [
    'another place',
    location('za2'),
    { isCurrentLocation: false, isCurrentPrioritizedZone: false, floor: { name: '3' } },
  ],
  ['an unknown zone', location('za9', { x: 10, y: 20 }), { isCurrentLocation: false }],
])('flags whether a favourite is the current location of the user: %s', async (_what, saved, expected) => {
  const favorites = new FavoritesStore()
  favorites.initialize()
  await stream.connect()
  // The desk entry has no place and must not appear in the result.
  stream.respond(stream.messages()[0]!, { entries: [saved, { itemType: 'desk' }] })
  // The reply has arrived, but its entry cannot be enriched before the zones are known.
  expect(favorites.fetched, 'the place is not known yet').toBe(false)
  setUserLocation()
  expect(favorites.entries).toEqual([expect.objectContaining({ locationId: saved.itemId, ...expected })])
})

test('when several favourites match, the last one determines My Desk and the current location type', async () => {
  const onUserProperties = vi.fn()
  on('tracker.updateUserProperties', onUserProperties)
  const favorites = new FavoritesStore()
  favorites.initialize()
  await stream.connect()
  stream.respond(stream.messages()[0]!, { entries: [] })
  await nextTick()
  expect(onUserProperties).toHaveBeenLastCalledWith({ 'Has My Desk': false, 'Number of Favorites': 0 })
  // An empty list needs no enrichment, so it counts as fetched although the user's place is still
  // unknown.
  expect(favorites).toMatchObject({ fetched: true, canAddDesk: true, currentLocationType: undefined })
  setUserLocation()
  // za1 and zr1 both match the user's place, and za2 and zr1 are both marked as desk. zr1 comes
  // last in each pair, so it decides both results.
  const entries = [location('za2', { myDesk: true }), location('za1'), location('zr1', { myDesk: true })]
  stream.push('favorites', { entries })
  await nextTick()
  expect(onUserProperties).toHaveBeenLastCalledWith({ 'Has My Desk': true, 'Number of Favorites': 2 })
  expect(favorites).toMatchObject({ canAddDesk: false, currentIsFavorite: true, currentLocationType: 'My Desk' })
  expect(favorites.myDeskEntry?.itemId).toBe('zr1')
})

test('a one-off retrieve resolves with the enriched favourites and does not subscribe', async () => {
  setUserLocation()
  const favorites = retrieveFavorites()
  await stream.connect()
  // A single retrieve message is the whole traffic; a subscription would show up as a further
  // action.
  expect(changes()).toEqual([[['retrieve', {}]]])
  stream.respond(stream.messages()[0]!, { entries: [location('za1')] })
  expect(await favorites).toMatchObject([{ itemId: 'za1', building, isCurrentLocation: true }])
})

test('sends changes to the server without modifying the local list', async () => {
  const favorites = new FavoritesStore()
  // Without a known place there are no coordinates to save, so the promise rejects.
  await expect(favorites.create(), 'the location is unknown').rejects.toThrow()
  setUserLocation()
  favorites.initialize()
  await stream.connect()
  stream.respond(stream.messages()[0]!, {
    entries: [location('za2', { name: 'Quiet' }), location('zr1', { name: null })],
  })

  // The user's coordinates combined with the room zr1, which is preferred to the air zone za1.
  const here = { x: 10, y: 20, locationId: 'zr1' }
  favorites.create('d1').catch(noop)
  // zr1 is already a favourite, so marking it as desk is an update, and it takes the user's
  // current coordinates.
  favorites.addMyDesk().catch(noop)
  // za1 is not saved yet. It has to be created first, and the desk mark follows in a second
  // message.
  favorites.addMyDesk({ ...spot, locationId: 'za1' }).catch(noop)
  // Skips the first frame, which was sent on connecting.
  expect(changes().slice(1)).toEqual([
    [['create', { entries: [{ ...here, itemType: 'desk', itemId: 'd1' }] }]],
    [['update', { entries: [{ ...here, itemType: 'location', itemId: 'zr1', myDesk: true }] }]],
    [['create', { entries: [{ ...spot, locationId: 'za1', itemType: 'location', itemId: 'za1' }] }]],
  ])
  // The last message is the creation of za1; confirming it triggers the pending update.
  stream.respond(stream.messages().at(-1)!, {}, 'CREATED')
  // Advancing by 0 ms lets the promise callbacks run, so the follow-up message is sent.
  await vi.advanceTimersByTimeAsync(0)
  expect(changes().at(-1)).toEqual([
    ['update', { entries: [expect.objectContaining({ itemId: 'za1', myDesk: true })] }],
  ])
  favorites.removeAll().catch(noop)
  // All deletions share one frame. A name is sent back if there is one, and a null name is left
  // out.
  expect(changes().at(-1)).toEqual([
    ['delete', { entries: [{ ...spot, itemType: 'location', itemId: 'za2', name: 'Quiet' }] }],
    ['delete', { entries: [{ ...spot, locationId: 'zr1', itemType: 'location', itemId: 'zr1' }] }],
  ])
  // Still the two entries from the first reply: a change shows up locally when the server pushes a
  // new list.
  expect(favorites.entries).toHaveLength(2)
})

test('keeps recent places in the order sent by the server', async () => {
  const recents = new RecentsStore()
  recents.initialize()
  setUserLocation()
  await stream.connect()
  // The ids are out of alphabetical order, to reveal any sorting. One entry names its zone by
  // locationId and the other by zoneID, and both must be resolved.
  stream.respond(stream.messages()[0]!, {
    entries: [
      { id: 'p2', locationId: 'za2' },
      { id: 'p1', zoneID: 'za1' },
    ],
  })
  expect(recents.entries.map(({ id, isCurrentLocation }) => [id, isCurrentLocation])).toEqual([
    ['p2', false],
    ['p1', true],
  ])
})
