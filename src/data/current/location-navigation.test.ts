/*
 * Runs `transitionToPage` with a real `SearchService` on a fake router whose history is a plain
 * array. The router and the stubbed browser history both change that array in place, so a case
 * passes when the array it started with has turned into the expected one.
 */
import { createPinia } from 'pinia'
import { afterEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import type { ScreenName } from '../../base/screens'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { RESET_PARAMS } from '../search/search-params'
import { SearchService, type SearchRouter } from '../search/search-service'
import { useLocationNavigation } from './location-navigation'

interface Entry {
  name: ScreenName
  params: Record<string, unknown>
}

const home: Entry = { name: 'app.home', params: {} }
const map: Entry = { name: 'app.location', params: {} }
const desk = (itemId: string): Entry => ({ name: 'app.desks', params: { itemId } })
const withPanel = ({ name, params }: Entry): Entry => ({ name, params: { ...params, q: true } })
const summarize = ({ name, params }: Entry) => [name, params['itemId'], params['q'] ?? false]

afterEach(() => vi.unstubAllGlobals())

/** Sets up the navigation on a fake router. Navigating changes `entries`, whose last one is the current page. */
function navigationOn(entries: Entry[]) {
  const router: SearchRouter & Pick<ServiceRegistry['router'], 'preload' | 'beginNavigation'> = {
    beginNavigation: () => () => true,
    preload: () => Promise.resolve(),
    get current() {
      return entries.at(-1)!
    },
    destination: undefined,
    includes: () => false,
    go(name, params, options) {
      // Replacing drops the current entry before the push, so [home, map] passes through [home]
      // and ends as [home, map].
      if (options?.location === 'replace') entries.pop()
      return Promise.resolve(entries.push({ name, params }))
    },
    onLeave: () => {},
  }
  // Going back takes effect at once here, unlike in a browser, so no event has to be awaited.
  vi.stubGlobal('history', { back: () => void entries.pop() })
  const service = new SearchService(router)
  // The fake `onLeave` never calls back, so the entry below the current page is handed over
  // directly. With a single entry, the service keeps its initial value.
  service.previousState = entries.at(-2) ?? service.previousState
  const services = { router, SearchService: service } as unknown as ServiceRegistry
  return createApp({}).use(createPinia()).provide(servicesKey, services).runWithContext(useLocationNavigation)
}

// In the fourth row, closing turns [home, map with panel] into [home, map]. The navigation then
// adds a second map, because `transitionToPage` does not ask for a replacement when it has just
// closed the panel.
test.each<[string, before: Entry[], target: Entry, after: Entry[]]>([
  ['undoes the entry that opened the panel on the same page', [home, map, withPanel(map)], map, [home, map]],
  ['closes the panel before it leaves for another page', [withPanel(home)], map, [home, map]],
  ['treats another desk as another page', [withPanel(desk('a'))], desk('b'), [desk('a'), desk('b')]],
  ['does not go back to the page that linked to the panel', [home, withPanel(map)], map, [home, map, map]],
  [
    'does not go back to an entry with an open panel',
    [withPanel(map), withPanel(map)],
    map,
    [withPanel(map), map, map],
  ],
  ['replaces the entry of the same page if the panel is closed', [home, map], map, [home, map]],
  ['adds an entry for another page if the panel is closed', [home], map, [home, map]],
])('transitionToPage %s', async (_what, entries, target, after) => {
  await navigationOn(entries).transitionToPage(target.name, { ...RESET_PARAMS, ...target.params })
  expect(entries.map(summarize)).toEqual(after.map(summarize))
})
