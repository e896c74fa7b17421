/*
 * Measures how soon screens become usable with a slow processor, a slow network and an empty
 * cache, and prints the medians of several runs beside their goals. A script injected into each
 * page records its times in window globals, which the functions here poll and read. Each run also
 * loads a nearly empty page, whose time is the unit for the ratios in the tables. All runs share
 * one demo server, so the order of steps within a run matters. A missed goal is only visible in
 * the tables, whereas a control that never becomes usable ends the benchmark with an error.
 */
import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import type { FeatureName } from '../../src/base/records/features'
import { desks } from '../../demo/seed/desks'
import { createDemoServer } from '../../demo/server'
import { launchOptions } from '../launch-options'

/**
 * An odd number, so that the sorted values have one in the middle.
 */
const RUNS = 5
const CPU_SLOWDOWN = 4
/** 1.6 Mbit/s, in bytes per second, with a latency in ms. */
const NETWORK = { offline: false, downloadThroughput: 200_000, uploadThroughput: 93_750, latency: 150 }
/** In ms. A screen whose control is not usable by then fails the benchmark. */
const TIMEOUT = 30_000
/** In ms. A page has loaded completely when nothing has arrived for this long. */
const QUIET_TIME = 4000
/** In ms. On an idle machine the empty page takes about 350. */
const BUSY_EMPTY_PAGE = 500
/** The reporting clients load seconds after the page, and are counted separately. */
const REPORTING_CLIENTS = /(analytics|error)-client/

const EMPTY = { path: '/empty', control: 'button' }
/**
 * The mere presence of aria-disabled excludes a link, whatever its value, so a shortcut counts
 * only once the attribute is gone.
 */
const HOME = { path: '/app/home', control: '.feature-shortcuts__link:not([aria-disabled])' }
const TEMPERATURE = { path: '/app/temperature', control: '.comfort-key:not([aria-disabled])' }
/** Desks take no pointer events themselves: the map finds the desk at a tap. */
const MAP = { path: '/app/location', control: '.auralo-map__desks .place--free', target: '.leaflet-container' }
interface Screen {
  path: string
  control: string
  /** The element that receives a tap on the control, by default the control itself. */
  target?: string
}

/** A zone on the usual floor, with 250 desks, and one on a floor with 800. */
const ZONE = 'za-hq-3-5'
/**
 * The first desk with the number 800 decides which floor is used. The exclamation mark checks
 * nothing at run time, so seed data without such a desk stops the benchmark right here.
 */
const LARGE_FLOOR = [...desks.values()].find(({ number }) => number === 800)!.floor
/**
 * Index 5 needs a floor with at least six entries in this list.
 */
const LARGE_FLOOR_ZONE = LARGE_FLOOR.locations.air![5]!.zoneID

/** Runs in the page. A control is usable once it has been painted and is the element that a tap would hit. */
const observe = ({ control, target = control }: Screen) => `
  window.layoutShift = 0
  new PerformanceObserver(list => list.getEntries().forEach(({ value }) => (layoutShift += value)))
    .observe({ type: 'layout-shift', buffered: true })
  requestAnimationFrame(function check() {
    const isUsable = [...document.querySelectorAll('${control}')].some(control => {
      const { x, y, width, height } = control.getBoundingClientRect()
      return document.elementFromPoint(x + width / 2, y + height / 2)?.closest('${target}')
    })
    if (isUsable) setTimeout(() => (window.usableAt = performance.now()))
    else requestAnimationFrame(check)
  })`

/**
 * Points to dist/web and dist/phone, so the benchmark measures the last build rather than the
 * current sources.
 */
const built = (name: string) => join(import.meta.dirname, '../../dist', name)
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch(launchOptions)

/**
 * Has to come first in each run, because the previous one ended with the replies and features for
 * the basic cards, which must not reach the next full home page.
 */
function resetBuilding() {
  server.control.reset()
  server.control.place('ada', ZONE)
  server.control.reply({
    path: EMPTY.path,
    body: '<!doctype html><button>Press</button>',
    headers: { 'content-type': 'text/html' },
  })
}

/** Leaves the greeting, the selected location without its floor plan, the search card and the HTML cards. */
function keepBasicCardsOnly() {
  const features: FeatureName[] = [
    'availableDesksEnabled',
    'availableRoomsEnabled',
    'coworkers',
    'myDesks',
    'myMeetings',
    'rooms',
    'workspaceReservationCard',
  ]
  server.control.features('b-hq', Object.fromEntries(features.map(name => [name, {}])))
  server.control.reply({ path: '/v1/cards?ids_only=true', times: 0, body: { cards: [] } })
  server.control.reply({ path: '/manage/building/*.png', times: 0, status: 204 })
}

/** Opens a signed-in, throttled page with an empty cache. */
async function openPage(screen: Screen) {
  // A new context shares neither cache nor cookies with earlier ones, which makes its first load a
  // cold one. Callers close the whole context, not just the page.
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'en-US' })
  const cookies = Object.entries(server.control.session('ada'))
  await context.addCookies(cookies.map(([name, value]) => ({ name, value, url: server.url })))
  const page = await context.newPage()
  // An init script runs again at every navigation, before the page's own scripts, so the second
  // load of home starts with fresh values too.
  await page.addInitScript(observe(screen))
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  await session.send('Network.enable')
  await session.send('Network.emulateNetworkConditions', NETWORK)
  return page
}

/** The KB transferred by the page's finished requests that match. */
async function countKilobytes(page: Page, matches: (request: PerformanceResourceTiming) => boolean) {
  // The entries leave the page as plain data, because the filter is a function that runs here in
  // Node. A response from the browser's cache has a transferSize of 0, so a warm load adds up only
  // what came over the network.
  const requests = await page.evaluate<PerformanceResourceTiming[]>(
    `['navigation', 'resource'].flatMap(type => performance.getEntriesByType(type)).map(entry => entry.toJSON())`,
  )
  return requests.filter(matches).reduce((sum, { transferSize }) => sum + transferSize, 0) / 1024
}

/**
 * Returns as soon as the control is usable and the first paint is recorded, while other requests
 * may still be running. Both times count from the start of the navigation.
 */
async function load(page: Page, { path, control }: Screen) {
  // With commit, this returns once the new document has replaced the old one, without waiting for
  // the load event. The globals read below therefore belong to this load, also when home loads a
  // second time.
  await page.goto(server.url + path, { waitUntil: 'commit' })
  // Checking twice a second burdens the slowed page less than checking at every frame. It does not
  // blur the result, since the page itself notes the time.
  await page
    .waitForFunction(`window.usableAt && performance.getEntriesByName('first-contentful-paint').length`, null, {
      polling: 500,
      timeout: TIMEOUT,
    })
    .catch((cause: unknown) => {
      throw new Error(`${path} shows no usable "${control}" after ${TIMEOUT / 1000} s.`, { cause })
    })
  const usableAt = await page.evaluate<number>('usableAt')
  const firstPaint = await page.evaluate<number>(`performance.getEntriesByName('first-contentful-paint')[0].startTime`)
  // For a control usable at 2000 ms, a script that arrived at 2100 ms does not count.
  const code = await countKilobytes(
    page,
    ({ name, responseEnd }) => /\.(js|css)$/.test(name) && responseEnd <= usableAt,
  )
  return { usableAt, firstPaint, code }
}

/**
 * Stops at the usable control, which is enough for the empty page: the tables read nothing but its
 * usableAt.
 */
async function measureStart(screen: Screen) {
  const page = await openPage(screen)
  const start = await load(page, screen)
  await page.context().close()
  return start
}

/** Loads a page until nothing more arrives. */
async function loadCompletely(page: Page, screen: Screen) {
  let streamBytes = 0
  // Must be attached before the page loads, or the first sockets would go uncounted.
  page.on('websocket', socket => socket.on('framereceived', ({ payload }) => (streamBytes += payload.length)))
  const start = await load(page, screen)
  // At 9000 ms, a response that ended at 5200 ms still blocks, because it is later than 5000. The
  // wait ends just after 9200 ms if nothing else arrives.
  await page.waitForFunction(
    `performance.getEntriesByType('resource').every(({ responseEnd }) => responseEnd < performance.now() - ${QUIET_TIME})`,
    null,
    { polling: 500, timeout: TIMEOUT },
  )
  // The same pattern splits the requests in two, so none is counted in both sums.
  return {
    ...start,
    bytes: await countKilobytes(page, ({ name }) => !REPORTING_CLIENTS.test(name)),
    reporting: await countKilobytes(page, ({ name }) => REPORTING_CLIENTS.test(name)),
    stream: streamBytes / 1024,
    shift: await page.evaluate<number>('layoutShift'),
  }
}

async function measureCompletely(screen: Screen) {
  const page = await openPage(screen)
  const load = await loadCompletely(page, screen)
  await page.context().close()
  return load
}

/** Loads home with an empty cache, and then again. */
async function measureHome() {
  const page = await openPage(HOME)
  const cold = await loadCompletely(page, HOME)
  // Uses the same page and so the same cache. Only the bytes of this load are kept; the times in
  // the tables are those of the cold one.
  const warm = await loadCompletely(page, HOME)
  await page.context().close()
  return { ...cold, warmBytes: warm.bytes }
}

async function measureRun() {
  resetBuilding()
  const empty = await measureStart(EMPTY)
  const temperature = await measureCompletely(TEMPERATURE)
  const map = await measureCompletely(MAP)
  // Both map loads use the same path. Only the zone in which ada is placed makes the second one
  // show the large floor.
  server.control.place('ada', LARGE_FLOOR_ZONE)
  const largeMap = await measureCompletely(MAP)
  server.control.place('ada', ZONE)
  const fullHome = await measureHome()
  // Nothing in the run undoes this, so the home page with basic cards has to be the last
  // measurement.
  keepBasicCardsOnly()
  return { empty, temperature, map, largeMap, fullHome, basicHome: await measureHome() }
}
type Run = Awaited<ReturnType<typeof measureRun>>

function printTables(runs: Run[]) {
  // With 5 runs this takes index 2, the third value. Rounding to three digits can give text such
  // as 1.23e+3 for 1234.5, which Number turns into 1230.
  const median = (read: (run: Run) => number) =>
    Number(
      runs
        .map(read)
        .sort((a, b) => a - b)
        [Math.floor(runs.length / 2)]!.toPrecision(3),
    )
  const empty = median(run => run.empty.usableAt)
  const homeRow = (read: (home: Run['fullHome']) => number, goal?: number) => ({
    ...(goal && { goal }),
    'basic cards': median(run => read(run.basicHome)),
    'all cards': median(run => read(run.fullHome)),
  })
  console.log(`390 x 844, CPU ${CPU_SLOWDOWN}x slower, 1.6 Mbit/s with 150 ms. The empty page: ${empty} ms.`)
  // The empty page is the divisor, so a slow one shrinks the ratios: 2100 ms is 6 times 350 ms,
  // but only 3 times 700 ms.
  if (empty > BUSY_EMPTY_PAGE) console.log('This machine is busy or slow, which makes the ratios look too good.')
  console.log('Home. The goals hold for the basic cards: greeting, selected location, search and HTML cards.')
  console.table({
    'First paint, times the empty page': homeRow(home => home.firstPaint / empty, 3),
    'First usable shortcut, the same': homeRow(home => home.usableAt / empty, 7),
    'The same in ms': homeRow(home => home.usableAt),
    'Script and style by then, KB': homeRow(home => home.code, 150),
    'All bytes, cold, KB': homeRow(home => home.bytes, 200),
    'All bytes, warm, KB': homeRow(home => home.warmBytes, 20),
    'Layout shift': homeRow(home => home.shift, 0.005),
    'In addition: reporting clients, KB': homeRow(home => home.reporting),
    'In addition: data stream, KB': homeRow(home => home.stream),
  })
  const pageRow = (read: (run: Run) => Run['map'], goals: { control: number; code: number }) => ({
    'first control, times the empty page': median(run => read(run).usableAt / empty),
    goal: goals.control,
    'script and style by then, KB': median(run => read(run).code),
    'goal, KB': goals.code,
    'layout shift (goal: 0.005)': median(run => read(run).shift),
  })
  console.log('Other pages, by direct link.')
  console.table({
    'Temperature: vote key': pageRow(run => run.temperature, { control: 7, code: 185 }),
    'Map: first of 250 desks': pageRow(run => run.map, { control: 11, code: 240 }),
    'Map: first of 800 desks': pageRow(run => run.largeMap, { control: 13, code: 240 }),
  })
}

try {
  const runs: Run[] = []
  while (runs.length < RUNS) {
    console.log(`Run ${runs.length + 1} of ${RUNS} …`)
    // Runs follow one another, because parallel pages would compete for the processor and distort
    // the times.
    runs.push(await measureRun())
  }
  printTables(runs)
} finally {
  // Also reached when a control times out. A browser or server left open could keep the process
  // from ending.
  await browser.close()
  await server.close()
}
