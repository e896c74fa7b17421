/*
 * Checks how a building's configuration, the feature setting, permissions and switches decide when
 * a positioning SDK starts or stops, and which floor a fix leads to. `startPositioning` installs a
 * fake phone, enters building `hq` and runs `IndoorPosition`; the phone's locators log into the
 * shared `calls`. They report nothing themselves, so tests write fixes straight into the store
 * with `reportFix`. Watchers run later than the store changes that trigger them, so promises are
 * flushed before `calls` is read.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { installPhone, type Locator, type Phone } from '../../base/phone'
import type { LocationBuilding } from '../../base/records/places'
import { servicesKey } from '../../base/services'
import { normalizeLocationData } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useAppPermissions } from '../device/app-permissions-store'
import { useCurrentFeatures } from '../features/current-features-store'
import { useCurrentLocation } from '../location/current-location-store'
import { useCurrentBuilding } from '../place/current-building-store'
import { IndoorPosition } from './indoor-position'
import { useLocateMe } from './locate-me'
import { SuggestedCoordinates } from './suggested-coordinates'
import { useSuggestedCoordinates } from './suggested-coordinates-store'

const INFSOFT = { provider: 'INFSOFT', api_key: 'key', location_id: '1' }
let calls: string[]

const fakeLocator = (name: string): Locator => ({
  // A POINTR configuration carries no location id, so the default and `trim` give `start POINTR
  // key` without a trailing space.
  start: ({ apiKey, locationId = '' }) => void calls.push(`start ${name} ${apiKey} ${String(locationId)}`.trim()),
  stop: () => void calls.push(`stop ${name}`),
})

/** The building's one floor covers the latitudes from `level * 100` to 100 more. */
function toBuilding(id: string, level: number, client?: object) {
  // Pixel x is the latitude minus `level * 100`, and pixel y is the longitude. Latitude 150 and
  // longitude 50 give pixel (50, 50) at level 1, but x = 150 at level 0, which is off the
  // 100-pixel plan.
  const floor = {
    id: `f-${id}`,
    name: 'Ground',
    indoor_position_level_id: level,
    mapDimensions: { x: 100, y: 100 },
    pixelToLatLng: [[1, 0], [0, 1], [level * 100, 0]], // prettier-ignore
    locations: { air: [{ zoneID: `z-${id}` }] },
    amenities: [],
  }
  const spaceConfigs = client ? [{ name: 'indoor_position_config', client }] : []
  const campusBuildingId = id === 'park' ? null : 'park'
  const record = { id, campusBuildingId, floors: [floor], spaceConfigs }
  return normalizeLocationData(record as unknown as LocationBuilding, false)
}

async function enterBuilding(id: string, config?: object) {
  // Both stores change before the flush, so the watchers see the new building together with its
  // data.
  useLocationData().replaceBuilding(toBuilding(id, 0, config), [])
  useCurrentBuilding().replace({ id, campusBuildingId: 'park' })
  await flushPromises()
}

/** The request for the campus's buildings fails in every test. */
async function startPositioning(locationPermission = 'always') {
  const ignore = () => {}
  const isEnabled = () => Promise.resolve(true)
  installPhone({
    isMobileApp: true,
    device: { platform: 'iOS' },
    onResume: ignore,
    // Never reports its status.
    qrScanner: { getStatus: () => new Promise(() => {}) },
    locationPermissions: {
      isEnabled,
      locationPermissionStatus: () => Promise.resolve(locationPermission),
      listenLocationPermissionChange: ignore,
      listenLocationStatusChange: ignore,
    },
    bluetoothPermissions: {
      isEnabled,
      isNearbyDeviceEnabled: isEnabled,
      listenBluetoothStatusChange: ignore,
      listenNearByDeviceStatusChange: ignore,
    },
    locators: { INFSOFT: fakeLocator('INFSOFT'), POINTR: fakeLocator('POINTR') },
  } as unknown as Phone)
  await enterBuilding('hq', INFSOFT)
  await new IndoorPosition().initialize()
  // `initialize` does not wait for the permission gates, so the locator may start only after it
  // has resolved.
  await flushPromises()
}

function mountWith<T>(composable: () => T, services = {}): T {
  let result!: T
  // `useLocateMe` must be called during a component's setup, so the composable runs there and its
  // result is handed out.
  const setup = () => ((result = composable()), () => null)
  const wrapper = mount({ setup }, { global: { provide: { [servicesKey]: services } } })
  onTestFinished(() => wrapper.unmount())
  return result
}

const reportFix = (lat: number, level: number, accuracyInMeters = 1) =>
  useSuggestedCoordinates().updateBeaconData({ coords: { lat, lng: 50 }, level, accuracyInMeters })

let server: ReturnType<typeof fakeServer>
beforeEach(() => {
  calls = []
  localStorage.clear()
  setActivePinia(createPinia())
  server = fakeServer({})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Without this feature `findBeaconConfig` returns null and no locator would start.
  useCurrentFeatures().replace({ indoorPosition: { building: true } })
})

test('starts the scan although the request for the campus fails', async () => {
  await startPositioning()
  expect(server.requests).toContain('GET /location_data/?campus=park')
  expect(calls).toEqual(['start INFSOFT key 1'])
})

// An equal configuration keeps the previous object, so the scan goes on untouched. An empty key
// counts as no positioning, so the scan stops and nothing replaces it.
test.each([
  ['the same configuration', { ...INFSOFT }, []],
  ['another key', { ...INFSOFT, api_key: 'other' }, ['stop INFSOFT', 'start INFSOFT other 1']],
  ['another location id', { ...INFSOFT, location_id: '2' }, ['stop INFSOFT', 'start INFSOFT key 2']],
  ['another provider', { ...INFSOFT, provider: 'POINTR' }, ['stop INFSOFT', 'start POINTR key']],
  ['an empty key', { ...INFSOFT, api_key: '' }, ['stop INFSOFT']],
])('restarts or stops the scan only if the config changes: a new building with %s', async (_what, config, expected) => {
  await startPositioning()
  calls = []
  await enterBuilding('works', config)
  expect(calls).toEqual(expected)
})

// The change for `hq` is held at the location gate when `works` begins a newer one. Once access is
// granted, the older change finds itself outdated and returns without setting its configuration.
test('starts only the latest building’s SDK when location permission is granted late', async () => {
  await startPositioning('can-ask')
  await enterBuilding('works', { provider: 'POINTR', api_key: 'newest' })
  useAppPermissions().setPermissions({ locationPermission: 'when-in-use' })
  await flushPromises()
  expect(calls).toEqual(['start POINTR newest'])
})

test('hides the device at once when Bluetooth is switched off, and pauses the scan until it is on again', async () => {
  await startPositioning()
  // Displays `hq`, because `isUserOnCurrentFloor` compares the fix with the displayed floor.
  useCurrentLocation().update({ real: { building: useLocationData().building } })
  const { setPermissions } = useAppPermissions()
  calls = []
  reportFix(50, 0)
  expect(SuggestedCoordinates.isUserOnCurrentFloor()).toBe(true)
  setPermissions({ bluetoothStatus: false })
  // Nothing has been flushed yet: the fix is still stored, but `areRadiosOn` already sees the
  // switch as off.
  expect(SuggestedCoordinates.isUserOnCurrentFloor()).toBe(false)
  await flushPromises()
  // By now the scan's cleanup has run, which stops the locator and clears the fix.
  expect(SuggestedCoordinates.position()).toBeUndefined()
  setPermissions({ bluetoothStatus: true })
  await flushPromises()
  expect(calls).toEqual(['stop INFSOFT', 'start INFSOFT key 1'])
})

// On the grounds, latitude 250 lies on the plan of `park` (200 to 300), while level 0 belongs to
// `hq`, whose plan ends at 100. The fix is therefore not in range, and the site plan's floor is
// returned.
test.each([
  ['in the displayed building', 50, 0, 1, 'f-hq'],
  ['in a neighbouring building', 150, 1, 1, 'f-works'],
  ['on a level that no floor has', 50, 9, 1, undefined],
  ['on the campus grounds', 250, 0, 20, 'f-park'],
  ['outside the campus', 950, 0, 1, undefined],
])('finds the floor of a device %s', async (_where, lat, level, accuracy, expected) => {
  await startPositioning()
  useLocationData().replaceRelated([toBuilding('works', 1), toBuilding('park', 2)])
  reportFix(lat, level, accuracy)
  expect(SuggestedCoordinates.getUserFloor()).toBe(expected)
})

test('setBeaconFloor goes to the device’s building and floor', async () => {
  await startPositioning()
  useLocationData().replaceRelated([toBuilding('works', 1)])
  reportFix(150, 1)
  const changeBuilding = vi.fn()
  // `LoadingService` can be empty because only `setCurrentLocationAsBeacon` reads its pending
  // flag.
  await mountWith(useLocateMe, { CurrentLocationService: { changeBuilding }, LoadingService: {} }).setBeaconFloor()
  expect(changeBuilding).toHaveBeenCalledExactlyOnceWith('works', 'f-works')
})
