import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import { createDemoServer } from '../../demo/server'

const RUNS = 5
const CPU_SLOWDOWN = 4
/** 1.6 Mbit/s, in bytes per second, with a latency in ms. */
const NETWORK = { offline: false, downloadThroughput: 200_000, uploadThroughput: 93_750, latency: 150 }
/** In ms. Long enough for all cards to load. */
const SETTLE_TIME = 4000
/** The reporting clients are no part of a page: they load seconds after it. */
const PAGE_REQUESTS = /^(?!.*(analytics|error)-client)/

const EMPTY = { path: '/empty', control: 'button' }
const HOME = { path: '/app/home', control: '.selected-location__shortcut:not([aria-disabled])' }
const TEMPERATURE = { path: '/app/temperature', control: '.comfort-key:not([aria-disabled])' }
type Screen = typeof HOME

/** Runs in the page. A control is usable once it has been painted and is the element that a tap would hit. */
const observe = (control: string) => `
  window.layoutShift = 0
  new PerformanceObserver(list => list.getEntries().forEach(({ value }) => (layoutShift += value)))
    .observe({ type: 'layout-shift', buffered: true })
  window.usableAt = new Promise(function check(resolve) {
    const control = document.querySelector('${control}')
    const box = control?.getBoundingClientRect()
    const isHit = control?.contains(document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2))
    if (isHit) setTimeout(() => resolve(performance.now()))
    else requestAnimationFrame(() => check(resolve))
  })`

const built = (name: string) => join(import.meta.dirname, '../../dist', name)
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM! })
server.control.place('ada', 'za-hq-3-5')
server.control.reply({
  path: EMPTY.path,
  times: 0,
  body: '<!doctype html><button>Press</button>',
  headers: { 'content-type': 'text/html' },
})

/** Opens a signed-in, throttled page with an empty cache. */
async function openPage({ control }: Screen) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'en-US' })
  const cookies = Object.entries(server.control.session('ada'))
  await context.addCookies(cookies.map(([name, value]) => ({ name, value, url: server.url })))
  const page = await context.newPage()
  await page.addInitScript(observe(control))
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  await session.send('Network.enable')
  await session.send('Network.emulateNetworkConditions', NETWORK)
  return page
}

/** The KB transferred by the matching requests that had finished at the given time. */
async function countKilobytes(page: Page, url: RegExp, until = Infinity) {
  const requests = await page.evaluate<{ name: string; responseEnd: number; transferSize: number }[]>(
    `['navigation', 'resource'].flatMap(type => performance.getEntriesByType(type)).map(entry => entry.toJSON())`,
  )
  const counted = requests.filter(({ name, responseEnd }) => url.test(name) && responseEnd <= until)
  return counted.reduce((sum, { transferSize }) => sum + transferSize, 0) / 1024
}

async function load(page: Page, { path }: Screen) {
  await page.goto(server.url + path, { waitUntil: 'commit' })
  const usableAt = await page.evaluate<number>('usableAt')
  await page.waitForFunction(`performance.getEntriesByName('first-contentful-paint').length`)
  const firstPaint = await page.evaluate<number>(`performance.getEntriesByName('first-contentful-paint')[0].startTime`)
  return { usableAt, firstPaint, code: await countKilobytes(page, /\.(js|css)$/, usableAt) }
}

async function measureStart(screen: Screen) {
  const page = await openPage(screen)
  const start = await load(page, screen)
  await page.context().close()
  return start
}

async function measureHome() {
  const page = await openPage(HOME)
  const loadCompletely = async () => {
    const start = await load(page, HOME)
    await page.waitForTimeout(SETTLE_TIME)
    return {
      ...start,
      bytes: await countKilobytes(page, PAGE_REQUESTS),
      shift: await page.evaluate<number>('layoutShift'),
    }
  }
  const [cold, warm] = [await loadCompletely(), await loadCompletely()]
  await page.context().close()
  return { ...cold, warmBytes: warm.bytes }
}

/** The goals were set for a building with HTML cards only. */
function measureHomeWithoutServerCards() {
  server.control.reply({ path: '/v1/cards?ids_only=true', times: 2, body: { cards: [] } })
  return measureHome()
}

const measureRun = async () => ({
  empty: await measureStart(EMPTY),
  home: await measureHomeWithoutServerCards(),
  fullHome: await measureHome(),
  temperature: await measureStart(TEMPERATURE),
})
type Run = Awaited<ReturnType<typeof measureRun>>

try {
  const runs: Run[] = []
  for (let run = 0; run < RUNS; run++) runs.push(await measureRun())
  const median = (read: (run: Run) => number) => runs.map(read).sort((a, b) => a - b)[Math.floor(runs.length / 2)]!
  const empty = median(run => run.empty.usableAt)
  const row = (measured: number, goal: number) => ({ measured: Number(measured.toPrecision(3)), goal })
  console.log(`390 x 844, CPU ${CPU_SLOWDOWN}x slower, 1.6 Mbit/s with 150 ms. The empty page: ${empty.toFixed(0)} ms.`)
  console.table({
    'First paint, times the empty page': row(median(run => run.home.firstPaint) / empty, 3),
    "Home's first usable shortcut, the same": row(median(run => run.home.usableAt) / empty, 8),
    "Temperature's first usable key, the same": row(median(run => run.temperature.usableAt) / empty, 8.5),
    'Script and style by then, home, KB': row(
      median(run => run.home.code),
      150,
    ),
    'Script and style by then, temperature, KB': row(
      median(run => run.temperature.code),
      185,
    ),
    'All bytes of home, cold, KB': row(
      median(run => run.home.bytes),
      200,
    ),
    'All bytes of home, warm, KB': row(
      median(run => run.home.warmBytes),
      20,
    ),
    'Layout shift of home': row(
      median(run => run.home.shift),
      0.05,
    ),
    'The same with all server cards': row(
      median(run => run.fullHome.shift),
      0.05,
    ),
  })
} finally {
  await browser.close()
  await server.close()
}
