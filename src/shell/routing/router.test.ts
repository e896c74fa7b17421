/*
 * Drives the real router with stub pages and checks the screen, parameters, address and history
 * entries that a navigation ends with. One router, started in beforeAll, follows the browser's
 * address for the whole run, so the table tests go through open() and then read its reactive
 * state. Tests that need a slow chunk, a failing resolve or a fresh start create another router
 * from the same stubs. These routers share the Pinia stores and the browser history, so features
 * are reset before each test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { on } from '../../base/events'
import type { CurrentFeatures, FeatureName } from '../../base/records/features'
import type { ScreenName } from '../../base/screens'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useSearch } from '../../data/search/search-store'
import { createRouter, type Router } from './router'
import { states, type Screens } from './states'

/** The screens with a stub page each, so that no real page is loaded. */
const page = { props: { floorId: String, itemId: String } }
/**
 * Only the views are swapped, so URLs, redirects and guards stay real. The directions stub fills
 * the location slot, as the real panel does, and leaves its parent's main page in place. Abstract
 * screens keep their own views.
 */
const stubbed = Object.fromEntries(
  Object.entries(states).map(([name, state]) => [
    name,
    state.abstract ? state : { ...state, views: { [name.endsWith('directions') ? 'location' : 'main']: load } },
  ]),
) as Screens
/**
 * Slots cache components by view function, so once this shared stub has loaded, a router's other
 * stubbed screens need no further load.
 */
function load() {
  return Promise.resolve({ default: page })
}

const everywhere = { building: true, location: true, campus: true }
const all = Object.fromEntries(
  (['temperature', 'lighting', 'workRequest', 'rooms', 'desks', 'directions'] as FeatureName[]).map(name => [
    name,
    everywhere,
  ]),
) as CurrentFeatures

let router: Router
/** Types an address into the browser and waits for the screen. */
async function open(address: string) {
  history.pushState(null, '', '/nowhere-yet')
  // Counted after the placeholder entry, so the typed address accounts for 1. A redirect that
  // pushed instead of replacing would make it 2.
  const before = history.length
  history.pushState(null, '', address)
  // pushState raises no popstate event, so the router would not notice the new address without
  // this one.
  window.dispatchEvent(new PopStateEvent('popstate'))
  await vi.waitFor(() => {
    expect(router.destination).toBeUndefined()
    expect(location.pathname).not.toBe('/nowhere-yet')
  })
  // Promise callbacks that are already queued run before this timer, so the history is counted
  // after them.
  await new Promise(resolve => setTimeout(resolve))
  return { added: history.length - before }
}

beforeAll(async () => {
  setActivePinia(createPinia())
  router = createRouter({ isMobileApp: false, onPageLoadError: () => {}, screens: stubbed })
  // Not awaited, because it waits for the `known` flag that is set only further down.
  void router.listenWhenReady()
  history.pushState(null, '', '/app/location')
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(router.current.name, 'no screen before the features are known').toBe('')
  const features = useCurrentFeatures()
  // The features are filled in before `known` is set, since that flag lets the router start and
  // read them.
  features.replace(all)
  features.known = true
  await vi.waitFor(() => expect(router.current.name).toBe('app.location'))
})
beforeEach(() => {
  useCurrentFeatures().replace(all)
})

const bar = { hasLocationCenter: true }
const noBar = { hasLocationCenter: false }
// Data and parameters are compared partially, so a row lists just what matters. For example,
// booking/77 matches app.rooms.booking, whose redirectTo adds /edit. F-12 breaks the
// letters-and-digits pattern and 3.5 is not an int, so both lead home.
test.each<[address: string, screen: ScreenName, finalAddress: string, data?: object, params?: object]>([
  ['/', 'app.home', '/app/home', noBar],
  ['/app/home/', 'app.home', '/app/home/', { ...noBar, showQRScan: true }],
  ['/app/more', 'app.more.about', '/app/more/about', { title: 'About Auralo', ...noBar }],
  ['/app/amenities', 'app.home', '/app/home'],
  ['/app/nonsense?utm_source=mail', 'app.home', '/app/home'],
  [
    '/app/location/directions',
    'app.location.directions',
    '/app/location/directions',
    { title: 'Directions', ...bar, showQRScan: true },
  ],
  ['/app/rooms/book', 'app.roomsReroute', '/app/rooms/book', { title: 'Rooms' }],
  [
    '/app/rooms/f12/z34',
    'app.rooms.book',
    '/app/rooms/f12/z34/book',
    { title: 'Book Room' },
    { floorId: 'f12', itemId: 'z34' },
  ],
  [
    '/app/rooms/f12/z34/booking/77',
    'app.rooms.booking.edit',
    '/app/rooms/f12/z34/booking/77/edit',
    { title: 'Edit Booking' },
    { reservationId: '77' },
  ],
  [
    '/app/desks/f%2312/d%201/book?bookingId=r1',
    'app.desks.book',
    '/app/desks/f%2312/d%201/book',
    noBar,
    { floorId: 'f#12', itemId: 'd 1', bookingId: 'r1' },
  ],
  [
    '/app/maps/floor/F12/~340_-560',
    'app.qrDeepLink',
    '/app/maps/floor/F12/~340_-560',
    bar,
    { floorId: 'F12', x: 340, y: -560 },
  ],
  ['/app/maps/floor/F-12/~340_560', 'app.home', '/app/home'],
  ['/app/maps/floor/F12/~3.5_560', 'app.home', '/app/home'],
  ['/app/qrscanner', 'app.home', '/app/home'],
  [
    '/app/location?q=true&filter=Rooms',
    'app.location',
    '/app/location',
    { title: 'Map' },
    { q: true, filter: 'Rooms' },
  ],
  ['/app/location?q=1&filter=printers', 'app.location', '/app/location', { title: 'Map' }, { q: true, filter: '' }],
  ['/kiosk', 'kiosk', '/kiosk', { kioskMode: true }],
  ['/app/workdotcom/self-scheduling-dates/p1', 'app.home', '/app/home', noBar],
])('opening %s shows screen %s', async (address, screen, finalAddress, data = {}, params = {}) => {
  const { added } = await open(address)
  expect(router.current).toMatchObject({ name: screen, data, params })
  expect(location.pathname).toBe(finalAddress)
  expect(added, 'history entries added').toBe(1)
  // The kiosk screen lies outside `app` and has no search parameters, so the store is then
  // expected to hold the defaults.
  const { q = false, filter = '' } = router.current.params
  expect(useSearch().params, 'search store parameters').toMatchObject({ q, filter })
})

// Having a feature in the wrong scope is not enough: desks needs `building`, so `location` alone
// leads home. A child does not inherit `needs`, which is why app.rooms.book opens without features
// while app.rooms does not.
test.each<[string, CurrentFeatures, ScreenName]>([
  ['/app/temperature', { ...all, temperature: { building: true } }, 'app.home'],
  ['/app/temperature', all, 'app.temperature'],
  ['/app/lighting', { ...all, lighting: {} }, 'app.home'],
  ['/app/desks/f1/d1', { ...all, desks: { location: true } }, 'app.home'],
  ['/app/rooms/f1/z1', {}, 'app.home'],
  ['/app/rooms/f1/z1/book', {}, 'app.rooms.book'],
  ['/app/location/directions', { directions: { campus: true } }, 'app.location.directions'],
])('opening %s with features %o ends on screen %s', async (address, features, screen) => {
  const campaigns: unknown[] = []
  const unsubscribe = on('tracker.saveCampaignParams', ({ params }) => campaigns.push(params))
  useCurrentFeatures().replace(features)
  const { added } = await open(`${address}?q=1&term=lamp&utm_source=mail`)
  // Unsubscribes before the expectations, so that a failing one leaves no listener behind.
  unsubscribe()
  const isRedirected = screen === 'app.home'
  expect(router.current).toMatchObject({ name: screen, params: isRedirected ? { q: false, term: '' } : { q: true } })
  expect(added).toBe(1)
  expect(campaigns).toMatchObject(isRedirected ? [{ utm_source: 'mail' }] : [])
})

test('remounts the page when a path parameter changes, but not when a search parameter does', async () => {
  await open('/app/desks/f1/d1')
  // The key joins the screen name with its non-dynamic parameters, here f1 and d1. Changing `term`
  // leaves it alone; changing itemId to d2 does not.
  const first = router.current.slots.main
  expect(first?.props).toEqual({ floorId: 'f1', itemId: 'd1' })
  await router.go('app.desks', { term: 'lamp' })
  expect(router.current.params).toMatchObject({ term: 'lamp', itemId: 'd1' })
  expect(router.current.slots.main?.key).toBe(first?.key)
  await router.go('app.desks', { itemId: 'd2' })
  expect(router.current.slots.main?.key).not.toBe(first?.key)
})

test('calls onStart listeners before the page’s chunk has loaded', async () => {
  // This chunk never arrives, so the transition stays in the loading hook. The listener gets its
  // turn only because that hook has a lower priority.
  const rate = { ...stubbed['app.more.rate'], views: { main: () => new Promise<never>(() => {}) } }
  const slow = createRouter({
    isMobileApp: false,
    onPageLoadError: () => {},
    screens: { ...stubbed, 'app.more.rate': rate },
  })
  const started = vi.fn()
  slow.onStart(started)
  void slow.go('app.more.rate')
  await vi.waitFor(() => expect(started).toHaveBeenCalled())
})

test('an automatic navigation does not call off the page that the user is opening', async () => {
  let sendChunk = () => {}
  const chunk = new Promise<{ default: typeof page }>(resolve => (sendChunk = () => resolve({ default: page })))
  const screens = { ...stubbed, 'app.temperature': { ...stubbed['app.temperature'], views: { main: () => chunk } } }
  const slow = createRouter({ isMobileApp: false, onPageLoadError: () => {}, screens })
  const automatic = { custom: { isAutomatic: true } } as const
  await slow.go('app.home')
  // Automatic navigations do not call beginNavigation, so this check must survive the next one.
  const isNewest = slow.beginNavigation()
  expect(await slow.go('app.location', {}, automatic)).toBe(true)
  expect(isNewest()).toBe(true)

  const opening = slow.go('app.temperature')
  // The user's transition to app.temperature is still waiting for its chunk. Starting another
  // would supersede it, so go answers false without starting one.
  expect(await slow.go('app.home', {}, automatic)).toBe(false)
  sendChunk()
  expect(await opening).toBe(true)
})

// The web router never registers phone-only screens, so go fails on an unknown name and turns that
// into false.
test('a phone-only screen cannot be opened on the web', async () => {
  expect(router.isOpen('app.qrscanner')).toBe(false)
  expect(await router.go('app.qrscanner')).toBe(false)
})

// The value 100% must survive a second decoding, and a bare `q` counts as true. The last two rows
// hold a cut-off escape and a lone surrogate, which encodeURIComponent rejects.
test.each([
  ['/app/location', 'term=100%25', { term: '100%' }],
  ['/app/location', 'term=a+b%20c&q', { term: 'a b c', q: true }],
  ['/app/desks/%E0%A4%A/d1', '', undefined],
  ['/app/location', 'term=\uD800', undefined],
])('opens the link %s?%s with decoded parameters, unless it is malformed', async (path, query, params) => {
  expect(await router.open({ path, query, hash: '' })).toBe(params !== undefined)
  if (params) expect(router.current.params).toMatchObject(params)
})

test('redirects a malformed URL to the home page', async () => {
  history.replaceState(null, '', '/app/location?term=100%')
  const another = createRouter({ isMobileApp: false, onPageLoadError: () => {}, screens: stubbed })
  // Can be awaited here, because the features are already known.
  await another.listenWhenReady()
  await vi.waitFor(() => expect(another.current.name).toBe('app.home'))
  expect(location.href).toMatch(/\/app\/home$/)
})

test('a resolve supplies props; its failure keeps the previous screen, or leads home without one', async () => {
  const resolve = ({ amenityId }: Record<string, unknown>) =>
    amenityId === 'known' ? Promise.resolve({ itemId: 'resolved' }) : Promise.reject(new Error('404'))
  const screens = { ...stubbed, 'app.amenities.amenity': { ...stubbed['app.amenities.amenity'], resolve } }
  const resolving = createRouter({ isMobileApp: false, onPageLoadError: () => {}, screens })
  const toasts = vi.fn()
  onTestFinished(on('toast.showToast', toasts))
  await resolving.go('app.amenities.amenity', { amenityId: 'unknown' })
  // No screen was showing yet, so the failed resolve falls back to the home page.
  expect(resolving.current.name).toBe('app.home')
  await resolving.go('app.amenities.amenity', { amenityId: 'known' })
  expect(await resolving.go('app.amenities.amenity', { amenityId: 'unknown' })).toBe(false)
  // The amenity screen was current this time, so it stays, and the props of the successful visit
  // are not overwritten.
  expect(resolving.current.slots.main?.props).toEqual({ itemId: 'resolved' })
  expect(toasts).toHaveBeenCalledTimes(2)
})
