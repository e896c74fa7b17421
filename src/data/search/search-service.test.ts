/*
 * Checks which navigation SearchService requests for each change of the search panel, and what it
 * reports while the location is loading. Each case makes one assignment on a service whose router
 * has a fixed screen and a mocked go. The setters reach go synchronously, so the call can be
 * checked without waiting. Params that a case leaves out are expected at their defaults, because
 * setParams passes the full set.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import type { ScreenName } from '../../base/screens'
import { useCurrentLocation } from '../location/current-location-store'
import { RESET_PARAMS, type SearchParams } from './search-params'
import { SearchService, type SearchRouter } from './search-service'

function at(screen: ScreenName, params: Partial<SearchParams> = {}, destination?: SearchRouter['destination']) {
  const go = vi.fn<SearchRouter['go']>().mockResolvedValue(true)
  const router: SearchRouter = {
    current: { name: screen, params },
    destination,
    // The dot keeps the match to whole name parts: app.rooms.book lies within app.rooms, but a
    // screen named app.roomsX would not.
    includes: name => screen === name || screen.startsWith(`${name}.`),
    go,
    onLeave: () => {},
  }
  return { search: new SearchService(router), go }
}

// The optional last element tells whether the history entry is replaced. It is false just for
// toFromActiveInput, whose setter passes false to setParams.
test.each<[string, ReturnType<typeof at>, (search: SearchService) => void, ScreenName, object, boolean?]>([
  ['typing opens the panel', at('app.home'), s => (s.term = 'oak'), 'app.home', { q: true, term: 'oak' }],
  [
    'a filter keeps its letter case',
    at('app.home', { q: true }),
    s => (s.filter = 'Rooms'),
    'app.home',
    { q: true, filter: 'Rooms' },
  ],
  ['an unknown filter is dropped', at('app.home'), s => (s.filter = 'printers'), 'app.home', {}],
  [
    'closing clears the term and the filter',
    at('app.location', { q: true, term: 'oak', filter: 'rooms' }),
    s => (s.open = false),
    'app.location',
    {},
  ],
  [
    'closing on a rooms page keeps the rooms filter',
    at('app.rooms.book', { q: true, term: 'oak' }),
    s => (s.open = false),
    'app.rooms.book',
    { filter: 'rooms' },
  ],
  [
    'picking a route endpoint adds a history entry',
    at('app.location'),
    s => (s.toFromActiveInput = 'to'),
    'app.location',
    { toFromActiveInput: 'to' },
    false,
  ],
  [
    'a change during a navigation applies to its target',
    at('app.home', {}, { name: 'app.desks', params: { itemId: 'd1', term: 'oak' } }),
    s => (s.q = true),
    'app.desks',
    { q: true, itemId: 'd1', term: 'oak' },
  ],
])('%s', (_what, { search, go }, change, screen, params, replace = true) => {
  change(search)
  expect(go).toHaveBeenCalledExactlyOnceWith(
    screen,
    { ...RESET_PARAMS, ...params },
    replace ? { location: 'replace' } : {},
  )
})

test('is loading until the server has reported where the user is, even if that is in no zone', () => {
  setActivePinia(createPinia())
  const { search } = at('app.home')
  expect([search.loading, search.zoneIsValid]).toEqual([true, null])
  // An empty real location counts as an answer from the server, so zoneIsValid turns from null
  // (not known yet) to false (no zone).
  useCurrentLocation().update({ real: {} })
  expect([search.loading, search.zoneIsValid]).toEqual([false, false])
})
