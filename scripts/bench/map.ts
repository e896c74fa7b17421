// Measures the floor map on a phone-sized screen. Ratios and counts are stable; absolute times vary by a third.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from 'playwright'
import { desks } from '../../demo/seed/desks.ts'
import { createDemoServer } from '../../demo/server.ts'
import { showFloor } from '../../tests/floor-plan.ts'
import { launchOptions } from '../launch-options.ts'
import { viewports } from '../shot.ts'

const NOW = '2026-12-21T09:00:00Z'
const RUNS = 3
const MAP_LINK = '#brandHeader [aria-label="Map"]'

const built = (name: string) => join(import.meta.dirname, '../../dist', name)
/**
 * One server and one browser serve all measurements, which run one after another so that they do
 * not compete for the processor.
 */
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch(launchOptions)

const allDesks = [...desks.values()]
const countDesks = (floorId: string) => allDesks.filter(({ floor }) => floor.id === floorId).length
const usualFloor = desks.get('d-hq-3-1')!.floor
/**
 * Takes the first floor with at least 800 desks. Floors are compared as objects here and in
 * firstDeskOn, so desks of one floor must share the same floor object.
 */
const largeFloor = [...new Set(allDesks.map(({ floor }) => floor))].find(({ id }) => countDesks(id) >= 800)!
type Floor = typeof usualFloor

/**
 * Sorts the given array in place. With an even number of values it takes the upper of the middle
 * two: index 3 of 6.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!
/**
 * Prints the limit for comparison and does not enforce it.
 */
const report = (name: string, value: string, limit: string) => console.log(`${name}: ${value} (limit: ${limit})`)

async function repeat(times: number, measure: (run: number) => Promise<number>) {
  const results = []
  for (let run = 0; run < times; run++) results.push(await measure(run))
  return median(results)
}

/** Opens the app for a user in the middle of a floor. A bare map is the same map in a building without desks. */
async function open(floor: Floor, path: string, { isBare = false, hasRealClock = false } = {}) {
  const { control } = server
  // Comes before the settings below, so that a bare map does not carry over into the next
  // measurement.
  control.reset()
  // The page gets the same time further down, so that server and app agree on the present moment.
  // With a real clock neither is set.
  if (!hasRealClock) control.setTime(NOW)
  control.place('ada', floor.locations.air![5]!.zoneID)
  const modes = ['air', 'light', 'room', 'amenities']
  if (isBare) control.reply({ path: '/location_data/b-*', times: 0, merge: { visible_modes: modes } })
  const context = await browser.newContext({ viewport: viewports.phone, hasTouch: true, isMobile: true })
  await context.addCookies(
    Object.entries(control.session('ada')).map(([name, value]) => ({ name, value, url: server.url })),
  )
  const page = await context.newPage()
  if (!hasRealClock) await page.clock.setSystemTime(NOW)
  const devtools = await context.newCDPSession(page)
  // Counts the processor time of the thread instead of elapsed time, so that waiting does not add
  // to a result.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.goto(server.url + path, { waitUntil: 'networkidle' })

  async function getMetric(name: string) {
    return (await devtools.send('Performance.getMetrics')).metrics.find(metric => metric.name === name)!.value
  }
  /** The main-thread time of an action and the animations that follow it, in ms. */
  async function time(action: () => Promise<unknown>) {
    const start = await getMetric('TaskDuration')
    await action()
    // Leaves room for animations and late work to finish, so that they count for this action and
    // not for the next one.
    await page.waitForTimeout(900)
    // The metric is in seconds.
    return ((await getMetric('TaskDuration')) - start) * 1000
  }
  /** Moves fingers over the map. `getXs` gives their x coordinates for a progress from 0 to 1. */
  async function touch(getXs: (progress: number) => number[]) {
    // Sends one touchStart and 30 moves. A finger's index is its id, so getXs must keep the
    // fingers in the same order.
    for (let step = 0; step <= 30; step++) {
      const touchPoints = getXs(step / 30).map((x, id) => ({ x, y: 500, id }))
      await devtools.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints })
    }
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  // Makes the processor four times slower. It is called separately, so that loading the page
  // beforehand runs at full speed.
  const slowDown = () => devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, devtools, getMetric, time, touch, slowDown, close: () => context.close() }
}

const firstDeskOn = (floor: Floor) => allDesks.find(desk => desk.floor === floor)!
const browse = (page: Page, floor: Floor) => showFloor(page, firstDeskOn(floor).building.id, floor.id)

/** The time in ms from a click on `trigger`, or on a point, until the first frame with `result` has been painted. */
const timeClick = (page: Page, trigger: string | { x: number; y: number }, result: string) =>
  page.evaluate<number>(`(async () => {
    const trigger = ${JSON.stringify(trigger)}
    const target = trigger.x ? document.elementFromPoint(trigger.x, trigger.y) : document.querySelector(trigger)
    const start = new Event('now').timeStamp
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX: trigger.x, clientY: trigger.y }))
    do await new Promise(resolve => requestAnimationFrame(resolve))
    while (!document.querySelector(${JSON.stringify(result)}))
    await scheduler.postTask(() => {}, { priority: 'user-blocking' })
    return new Event('now').timeStamp - start
  })()`)

async function timeGestures(isBare: boolean) {
  const { page, time, touch, close } = await open(largeFloor, '/app/location', { isBare })
  // Rises from 0 to 1 at half the way and falls back to 0, so a gesture ends where it began and
  // the next run starts from the same view.
  const thereAndBack = (progress: number) => 1 - Math.abs(1 - 2 * progress)
  // The finger moves from x = 300 to 100 and back.
  const pan = await repeat(RUNS, () => time(() => touch(progress => [300 - 200 * thereAndBack(progress)])))
  // Two fingers start at 190 and 270, spread to 110 and 350, and close again.
  const pinch = await repeat(RUNS, () =>
    time(() => touch(progress => [-1, 1].map(side => 230 + side * (40 + 80 * thereAndBack(progress))))),
  )
  // The map needs the focus to receive the zoom keys.
  await page.locator('.leaflet-container').focus()
  // Even runs zoom in and odd runs zoom out, so the level returns after every pair.
  const zoom = await repeat(2 * RUNS, run => time(() => page.keyboard.press(run % 2 ? '-' : '=')))
  // The change back to the usual floor is timed just to let it settle; its value is dropped, and
  // the change to the large floor counts.
  const floor = await repeat(RUNS, async () => {
    await time(() => browse(page, usualFloor))
    return time(() => browse(page, largeFloor))
  })
  await close()
  return { Pan: pan, Pinch: pinch, 'Zoom step': zoom, 'New floor': floor }
}

async function compareWithBareMap() {
  // The two maps are measured in turn. Their ratio shows what the desks cost, largely independent
  // of the machine's speed.
  const [bare, full] = [await timeGestures(true), await timeGestures(false)]
  const limits = { Pan: 1.25, Pinch: 1.25, 'Zoom step': 1.7, 'New floor': 1.8 }
  for (const name of Object.keys(limits) as (keyof typeof limits)[])
    report(name, `${full[name].toFixed(0)} ms, ${(full[name] / bare[name]).toFixed(2)} x bare`, `${limits[name]} x`)
}

async function timeFirstDesk(floor: Floor, limit: string) {
  // Each run opens a new browser context, so scripts cached by an earlier run do not shorten the
  // time.
  const duration = await repeat(RUNS, async () => {
    const { page, slowDown, close } = await open(floor, '/app/home')
    await page.locator(MAP_LINK).waitFor()
    // Throttling starts once Home shows its map link, so the duration covers the way from the
    // click to the first free desk.
    await slowDown()
    return timeClick(page, MAP_LINK, '.auralo-map__desks .place--free').finally(close)
  })
  report(`Home to the first of ${countDesks(floor.id)} desks, CPU / 4`, `${duration.toFixed(0)} ms`, limit)
}

async function timeTaps() {
  // Playwright's clock replaces animation frames with timers, which is too coarse for a single frame.
  const { page, time, slowDown, close } = await open(largeFloor, '/app/location', { hasRealClock: true })
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  // Takes the centres of desk squares in the middle of the screen, where a tap is meant to hit the
  // map and not the controls around it. The nine runs below use a different point each, so at
  // least nine desks must lie there.
  const points = await page.locator('.auralo-map__desks [class^=place--]').evaluateAll(squares =>
    squares
      .map(square => square.getBoundingClientRect())
      .map(({ x, y, width }) => ({ x: x + width / 2, y: y + width / 2 }))
      .filter(({ x, y }) => x > 100 && x < 300 && y > 220 && y < 380),
  )
  await slowDown()
  const duration = await repeat(9, async run => {
    const tap = await timeClick(page, points[run]!, '.location-popup')
    // Used for its built-in wait: the popup must be gone before the next tap, or timeClick would
    // find the old one at once.
    await time(() => page.keyboard.press('Escape'))
    return tap
  })
  report('Tap to popup, CPU / 4', `${duration.toFixed(0)} ms`, '50 ms')
  await close()
}

async function findLeaks() {
  const { page, devtools, getMetric, close } = await open(usualFloor, '/app/location')
  // Returns the numbers of nodes and listeners and the heap size after some floor changes. `times`
  // must be even, so that both measurements end on the usual floor; otherwise the difference would
  // include the desks of another floor.
  async function changeFloors(times: number) {
    for (let change = 0; change < times; change++) {
      const floor = change % 2 ? usualFloor : largeFloor
      await browse(page, floor)
      await page.locator(`.id-${firstDeskOn(floor).id}`).waitFor({ state: 'attached' })
    }
    await page.waitForTimeout(1500)
    // Removes what is no longer referenced, so that the growth left over is memory that is still
    // held.
    await devtools.send('HeapProfiler.collectGarbage')
    return Promise.all(['Nodes', 'JSEventListeners', 'JSHeapUsedSize'].map(getMetric))
  }
  // The warm-up outlasts the late start of the reporting client, which adds listeners of its own.
  const before = await changeFloors(60)
  // Subtracts the state after the warm-up from the state after 200 more changes; about 0 means
  // that changing floors keeps nothing.
  const [nodes, listeners, heap] = (await changeFloors(200)).map((value, i) => value - before[i]!)
  report(
    '200 floor changes add',
    `${nodes} nodes, ${listeners} listeners, ${(heap! / 2 ** 20).toFixed(1)} MB`,
    '0, 0, 2 MB',
  )
  await close()
}

async function weighDirectLink() {
  const { page, close } = await open(usualFloor, '/app/more/about')
  // A set, so a file that is requested twice counts once. Listening starts after the About page
  // has loaded, which leaves that page's own requests out.
  const paths = new Set<string>()
  page.on('request', request => paths.add(/assets\/.*\.(js|css)$/.exec(request.url())?.[0] ?? ''))
  // Returns as soon as the navigation is committed; the wait for the first desk then decides which
  // requests are counted.
  await page.goto(`${server.url}/app/location`, { waitUntil: 'commit' })
  await page.locator('.auralo-map__desks .place--free').first().waitFor({ state: 'attached' })
  // Compresses the built files itself, so the result does not depend on how the server sends them.
  const bytes = [...paths]
    .filter(Boolean)
    .reduce((sum, path) => sum + gzipSync(readFileSync(join(built('web'), path))).length, 0)
  console.log(`Script and style until the first desk, by direct link: ${(bytes / 1024).toFixed(0)} KB gzipped`)
  await close()
}

try {
  await weighDirectLink()
  await compareWithBareMap()
  await timeFirstDesk(usualFloor, '1200 ms')
  await timeFirstDesk(largeFloor, '2000 ms')
  await timeTaps()
  await findLeaks()
} finally {
  await browser.close()
  await server.close()
}
