/*
 * Drives the scanner page with a fake phone, router and server, from the camera permission to the
 * handling of a scanned code. The defaults allow the camera and leave a scan pending, and a test
 * overrides the step it is about. Fake timers control both the delayed start of the page and the
 * pause between failed scans.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { installPhone, type Phone } from '../../base/phone'
import { servicesKey } from '../../base/services'
import QrScannerPage from './qr-scanner-page.vue'

// Hoisting runs this before the imports, so modules that read the page context while loading find
// the domain.
vi.hoisted(() => (globalThis.pageContext = { corporateSiteDomain: 'birch.test' }))

const allowed = { authorized: true, denied: false }
const denied = { authorized: false, denied: true }
/**
 * A scan that never settles parks the scanning loop, which would otherwise keep running during a
 * test.
 */
const never = () => new Promise<string>(() => {})

const qrScanner = {
  checkCameraPermission: vi.fn(),
  getStatus: vi.fn(),
  show: vi.fn(),
  scan: vi.fn<() => Promise<string>>(),
  openSettings: vi.fn(),
  destroy: vi.fn(),
}
const alert = vi.fn()
let resume = () => {}
const router = { go: vi.fn(), open: vi.fn() }

beforeEach(() => {
  vi.useFakeTimers()
  // The reset also removes implementations set by earlier tests, so the defaults below have to
  // follow it.
  vi.resetAllMocks()
  qrScanner.checkCameraPermission.mockResolvedValue(allowed)
  qrScanner.scan.mockImplementation(never)
  router.go.mockResolvedValue(true)
  router.open.mockImplementation(({ path }: { path: string }) => Promise.resolve(path === '/app/location'))
  const onResume = (resumed: () => void) => {
    resume = resumed
    return () => {}
  }
  installPhone({ qrScanner, alert, onResume } as unknown as Phone)
})
afterEach(() => vi.useRealTimers())

async function open() {
  const page = mount(QrScannerPage, {
    global: { plugins: [createPinia()], provide: { [servicesKey as symbol]: { router } } },
  })
  // The page starts its permission request in a zero-delay timer, which fires here.
  await vi.advanceTimersByTimeAsync(0)
  await flushPromises()
  return page
}

const spot = { floorId: 'fhq3', coords: { x: 340, y: 560 } }
const toSpot = ['app.qrDeepLink', { floorId: 'fhq3', x: 340, y: 560 }, { location: 'replace' }]

// The second row is trimmed and split at "::" into "auralo", "d-1" and "x", and the second part is
// the code. Slashes are encoded, so "../../logout/" stays one path segment. A link on another
// domain is looked up like an ordinary code.
test.each<[scanned: string, requests: string[], navigation: unknown[] | undefined, alerts: number]>([
  ['d-1', ['GET /v1/qrcode/d-1'], toSpot, 0],
  [' auralo::d-1::x ', ['GET /v1/qrcode/d-1'], toSpot, 0],
  ['../../logout/', ['GET /v1/qrcode/..%2F..%2Flogout%2F'], undefined, 1],
  ['at-the-edge', ['GET /v1/qrcode/at-the-edge'], undefined, 1],
  ['.', [], undefined, 1],
  ['auralo::..', [], undefined, 1],
  [' ', [], undefined, 1],
  ['https://hq.birch.test/app/location?a=b', [], undefined, 0],
  ['https://hq.birch.test/app/nowhere', [], undefined, 1],
  ['https://birch.test.evil/app/home', ['GET /v1/qrcode/https%3A%2F%2Fbirch.test.evil%2Fapp%2Fhome'], undefined, 1],
])(
  'scanning %j navigates to its target, or shows an alert if it is invalid',
  async (scanned, requests, navigation, alerts) => {
    // An x of 0 counts as no position, so "at-the-edge" gets a reply but ends in the alert.
    const server = fakeServer({
      'GET /v1/qrcode/d-1': spot,
      'GET /v1/qrcode/at-the-edge': { ...spot, coords: { x: 0, y: 560 } },
    })
    qrScanner.scan.mockResolvedValueOnce(scanned)
    const page = await open()
    await flushPromises()
    expect(server.requests).toEqual(requests)
    expect(router.go.mock.calls).toEqual(navigation ? [navigation] : [])
    expect(alert).toHaveBeenCalledTimes(alerts)
    // The mocked router does not remove the page, so the loop scans again even after a successful
    // navigation.
    expect(qrScanner.scan, 'scanning continues').toHaveBeenCalledTimes(2)
    page.unmount()
    // Once after the scan result and once on unmount.
    expect(qrScanner.destroy).toHaveBeenCalledTimes(2)
  },
)

test('retries a failed scan until the page is unmounted', async () => {
  qrScanner.scan.mockRejectedValue(new Error('busy'))
  const page = await open()
  expect(qrScanner.scan).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(qrScanner.scan).toHaveBeenCalledTimes(2)
  // The page goes away during the second one-second pause, and the loop then ends without a third
  // scan.
  page.unmount()
  await vi.advanceTimersByTimeAsync(5000)
  expect(qrScanner.scan).toHaveBeenCalledTimes(2)
})

test('turns the camera off when the page is unmounted while the camera is starting', async () => {
  let started = () => {}
  qrScanner.show.mockReturnValue(new Promise<void>(resolve => (started = resolve)))
  const page = await open()
  page.unmount()
  // Unmounting has already called destroy once. Clearing that call leaves the one made when the
  // camera finishes starting.
  qrScanner.destroy.mockClear()
  started()
  await flushPromises()
  expect(qrScanner.scan).not.toHaveBeenCalled()
  expect(qrScanner.destroy).toHaveBeenCalledOnce()
})

test('starts scanning on resume after the camera was allowed in the settings', async () => {
  qrScanner.checkCameraPermission.mockResolvedValue(denied)
  // The first resume still finds the camera denied, and the second finds it allowed.
  qrScanner.getStatus.mockResolvedValueOnce(denied).mockResolvedValue(allowed)
  const page = await open()
  expect(page.text()).toContain('No Camera Access')
  resume()
  await flushPromises()
  expect(qrScanner.scan).not.toHaveBeenCalled()
  resume()
  await flushPromises()
  expect(qrScanner.scan).toHaveBeenCalledTimes(1)
  expect(page.text()).not.toContain('No Camera Access')
  page.unmount()
})
