/*
 * Checks which home cards are shown and in what order, using a fake server and fresh stores. The
 * first test sends server cards through the cards store into `sortedTiles`, so it covers how
 * kinds, labels and keys are resolved. The other two set the user and feature stores directly and
 * look at the built-in cards that result.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { CurrentFeatures } from '../../base/records/features'
import { fakeServer } from '../../base/fake-server'
import { useCards } from '../../data/cards/cards-store'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { builtInCards } from './built-in-cards'
import { sortedTiles } from './deck'

beforeEach(() => setActivePinia(createPinia()))

test('sorts the cards of the building by order, and skips empty HTML cards and unknown kinds', async () => {
  // `more` is spread last, so a case can override the defaults, including `name`, which otherwise
  // equals the id.
  const card = (id: string, order: number, more = {}) => ({ id, order, name: id, kind: 'html', content: 'x', ...more })
  fakeServer({
    'GET /v1/me/cards/': [
      card('late', 9, { name: '' }),
      card('first', 4),
      card('second', 4, { kind: 'MENU', template_kind: 'html', content: { title: 'Soup' } }),
      card('emptied', 1, { content: '' }),
      card('hologram', 1, { template_kind: 'HOLOGRAM' }),
      card('hostile', 1, { kind: 'constructor', componentName: 'script' }),
      card('lockers', 5, { kind: 'LOCKERS', content: null }),
      card('assistant', 7, { kind: 'TOBRA', content: '' }),
      card('named', 6, { kind: 'HOLOGRAM', componentName: 'placeholder-card', content: {} }),
    ],
  })
  useCards().enterBuilding('b1')
  // Loading is asynchronous, so reading the tiles before the placeholder flag clears could miss
  // the building's cards.
  await vi.waitFor(() => expect(useCards().showPlaceholderCard).toBe(false))
  // Built-in tiles have their bare id as key, while building tiles join id and name with a hyphen,
  // so only the latter remain.
  const ofBuilding = sortedTiles().filter(({ key }) => !builtInCards.some(({ id }) => id === key))
  // `first` and `second` tie at 4 and keep the server's order. `named` is matched through a
  // built-in component and gets no fallback label, unlike `late`, whose empty name falls back to
  // the label of its kind.
  expect(ofBuilding.map(({ key, label }) => [key, label])).toEqual([
    ['first-first', 'first'],
    ['second-second', 'Soup'],
    ['lockers-lockers', 'Locker Card'],
    ['named-named', undefined],
    ['assistant-assistant', 'assistant'],
    ['late-', 'Html Card'],
  ])
})

// The features are on for the building, so a missing feature cannot be what hides the two cards.
test('without the data stream, the cards of room and desk bookings are not shown', () => {
  useUserInfo().$patch({ onPremSearch: false, disableWebsockets: true })
  const on = { building: true }
  useCurrentFeatures().replace({ myMeetings: on, desks: on, myDesks: on })
  expect(sortedTiles().filter(({ key }) => ['myMeetingsCard', 'myDesksCard'].includes(key))).toEqual([])
})

test.each<[features: (keyof CurrentFeatures)[], onPremSearch: boolean, shown: string]>([
  [[], true, 'selectedLocationCard, searchCard'],
  [['hideMap', 'myMeetings'], true, 'myMeetingsCard'],
  [['desks', 'myDesks', 'coworkers'], true, 'selectedLocationCard, searchCard'],
  [
    ['desks', 'myDesks', 'workspaceReservationCard'],
    false,
    'bookSpotCard, selectedLocationCard, searchCard, myDesksCard',
  ],
])('with features %j and onPremSearch %s, shows the built-in cards %s', (features, onPremSearch, shown) => {
  useCurrentBuilding().replace({ id: 'b1' })
  useUserInfo().$patch({ onPremSearch, disableWebsockets: false })
  useCurrentFeatures().replace(Object.fromEntries(features.map(name => [name, { building: true }])))
  useCards().showPlaceholderCard = false
  // Reads the built-in list directly, so the expected ids follow the list's own sequence and are
  // not sorted by `order`.
  expect(builtInCards.flatMap(({ id, isShown }) => (isShown() ? [id] : [])).join(', ')).toBe(shown)
})
