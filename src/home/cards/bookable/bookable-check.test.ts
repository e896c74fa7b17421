/*
 * Checks when the building search is sent and which building its result counts for. The live desk
 * list is made to look settled and empty, so each check has to rely on the search or on a stored
 * result. Home page visits are imitated with effect scopes, while the stores stay real.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, type EffectScope } from 'vue'
import type { Floor } from '../../../data/buildings/location-data'
import { useDesks } from '../../../data/desks-and-rooms/desks-store'
import { useCurrentFeatures } from '../../../data/features/current-features-store'
import { useCurrentLocation } from '../../../data/location/current-location-store'
import { bookableCardState, useBookableCheck } from './bookable-check'
import { useUserInfo } from '../../../data/user/user-info-store'

/**
 * Vitest moves `vi.mock` above the imports, so the mock function must be hoisted as well to exist
 * when the factory uses it.
 */
const search = vi.hoisted(() => vi.fn<() => Promise<{ hits: object[] }>>())
vi.mock('../../../data/search/search-api', () => ({ searchApi: () => ({ search }) }))

let page: EffectScope | undefined

async function visitHome(buildingId: string) {
  // Stops the previous visit's watcher, as leaving the page would. A search already sent keeps
  // running.
  page?.stop()
  useCurrentLocation().update({ real: { floor: { id: `${buildingId}-1`, buildingId } as Floor } })
  page = effectScope()
  page.run(() => useBookableCheck('desks'))
  // The search module is imported dynamically, so the check has to get past that import before its
  // result can be expected.
  await vi.dynamicImportSettled()
  await nextTick()
}

beforeEach(() => {
  setActivePinia(createPinia())
  // Also drops queued one-time replies and the call count of the previous test.
  search.mockReset()
  // The store starts with true, which would hide the card and prevent the search.
  useUserInfo().disableWebsockets = false
  useCurrentFeatures().replace({ desks: { building: true }, availableDesksEnabled: { building: true } })
  // Every floor's live list has loaded and is empty.
  vi.spyOn(useDesks(), 'settled').mockReturnValue(true)
})
afterEach(() => page?.stop())

test('a failed search is repeated at the next visit, a successful one is not', async () => {
  search.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ hits: [{}] })
  await visitHome('a')
  expect(bookableCardState('desks')).toBe('hidden')
  await visitHome('a')
  // The second visit stored "some", so this third one returns before searching.
  await visitHome('a')
  expect(bookableCardState('desks')).toBe('shown')
  expect(search).toHaveBeenCalledTimes(2)
})

test('a late response for the previous building does not show the card', async () => {
  // Replaced by the promise's `resolve` below, so that the test decides when building a gets its
  // answer.
  let respond = (_: { hits: object[] }) => {}
  search.mockReturnValueOnce(new Promise(resolve => (respond = resolve))).mockResolvedValue({ hits: [] })
  await visitHome('a')
  expect(bookableCardState('desks')).toBe('pending')
  await visitHome('b')
  respond({ hits: [{}] })
  await vi.dynamicImportSettled()
  // The late hit is stored under building a, while b has its own result, "none".
  expect(bookableCardState('desks')).toBe('hidden')
  // The stored result shows the card; a new search would have returned no hits.
  await visitHome('a')
  expect(bookableCardState('desks')).toBe('shown')
})
