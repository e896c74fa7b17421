import { flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { installPhone, type Phone } from '../../base/phone'
import { servicesKey } from '../../base/services'
import QrScannerPage from './qr-scanner-page.vue'

vi.hoisted(() => (globalThis.pageContext = { corporateSiteDomain: 'birch.test' }))

const allowed = { authorized: true, denied: false }
const refused = { authorized: false, denied: true }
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
  await vi.advanceTimersByTimeAsync(0)
  await flushPromises()
  return page
}

const spot = { floorId: 'fhq3', coords: { x: 340, y: 560 } }
const toSpot = ['app.qrDeepLink', { floorId: 'fhq3', x: 340, y: 560 }, { location: 'replace' }]

test.each<[scanned: string, asked: string[], went: unknown[] | undefined, complaints: number]>([
  ['d-1', ['GET /v1/qrcode/d-1'], toSpot, 0],
  [' auralo::d-1::x ', ['GET /v1/qrcode/d-1'], toSpot, 0],
  ['../../logout/', ['GET /v1/qrcode/..%2F..%2Flogout%2F'], undefined, 1],
  ['at-the-edge', ['GET /v1/qrcode/at-the-edge'], undefined, 1],
  [' ', [], undefined, 1],
  ['https://hq.birch.test/app/location?a=b', [], undefined, 0],
  ['https://hq.birch.test/app/nowhere', [], undefined, 1],
  ['https://birch.test.evil/app/home', ['GET /v1/qrcode/https%3A%2F%2Fbirch.test.evil%2Fapp%2Fhome'], undefined, 1],
])('%j leads to its place or is complained of', async (scanned, asked, went, complaints) => {
  const server = fakeServer({
    'GET /v1/qrcode/d-1': spot,
    'GET /v1/qrcode/at-the-edge': { ...spot, coords: { x: 0, y: 560 } },
  })
  qrScanner.scan.mockResolvedValueOnce(scanned)
  const page = await open()
  await flushPromises()
  expect(server.asked).toEqual(asked)
  expect(router.go.mock.calls).toEqual(went ? [went] : [])
  expect(alert).toHaveBeenCalledTimes(complaints)
  expect(qrScanner.scan, 'it reads on').toHaveBeenCalledTimes(2)
  page.unmount()
  expect(qrScanner.destroy).toHaveBeenCalledTimes(2)
})

test('a camera that fails is tried again, until the page is left', async () => {
  qrScanner.scan.mockRejectedValue(new Error('busy'))
  const page = await open()
  expect(qrScanner.scan).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(qrScanner.scan).toHaveBeenCalledTimes(2)
  page.unmount()
  await vi.advanceTimersByTimeAsync(5000)
  expect(qrScanner.scan).toHaveBeenCalledTimes(2)
})

test('who leaves while the camera starts leaves it off', async () => {
  let started = () => {}
  qrScanner.show.mockReturnValue(new Promise<void>(resolve => (started = resolve)))
  const page = await open()
  page.unmount()
  qrScanner.destroy.mockClear()
  started()
  await flushPromises()
  expect(qrScanner.scan).not.toHaveBeenCalled()
  expect(qrScanner.destroy).toHaveBeenCalledOnce()
})

test('who allows the camera in the settings comes back to a scanner', async () => {
  qrScanner.checkCameraPermission.mockResolvedValue(refused)
  qrScanner.getStatus.mockResolvedValueOnce(refused).mockResolvedValue(allowed)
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
