/*
 * Measures in a slowed-down Chromium how soon a key press in the search field is painted, and how
 * soon the first hits follow the server's response. Each run sets the demo server's reply, then
 * starts the measurement in the page, and only then presses a key, because the page code has to be
 * listening by that time. The medians of the runs decide the exit code.
 */
import { join } from 'node:path'
import { chromium } from 'playwright'
import { placeRecords } from '../../demo/search/places'
import { seededRandom } from '../../demo/seed/seeded-random'
import { createDemoServer } from '../../demo/server'
import { launchOptions } from '../launch-options'

const HITS = 1000
const CPU_SLOWDOWN = 4
/** In ms. */
const LIMITS = { keyPress: 50, firstHits: 200 }
const RUNS = 7

const built = (name: string) => join(import.meta.dirname, '../../dist', name)
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch(launchOptions)
const desks = placeRecords.filter(({ searchGroup }) => searchGroup === 'Desk').slice(0, HITS)

/** Each run gets the desks in another order, so that the drawn rows are new, and names them after itself. */
function respond(run: number) {
  // The name doubles as a marker: in run 3 the page code ignores the rows until the first one
  // reads Run 3, so hits left from run 2 cannot end the measurement.
  const results = desks
    .map(desk => ({ ...desk, hitType: 'desk', visname: `Run ${run}`, order: seededRandom(run, desk.id) }))
    .sort((a, b) => a.order - b.order)
  server.control.reply({ path: '/v1/search/desks*', body: { results } })
}

/** Runs in the page. Each time ends after the frame that shows the result has been painted. */
const measure = (run: number) => `new Promise(resolve => {
  const afterPaint = () => new Promise(done => requestAnimationFrame(() => setTimeout(() => done(performance.now()))))
  let keyPress
  addEventListener('keydown', async ({ timeStamp }) => (keyPress = (await afterPaint()) - timeStamp), { once: true })
  performance.clearResourceTimings()
  const observer = new MutationObserver(async () => {
    if (document.querySelector('.search-hit__name')?.textContent !== 'Run ${run}') return
    observer.disconnect()
    const painted = await afterPaint()
    const response = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('/v1/search/desks'))
    resolve({ keyPress, firstHits: painted - response.responseEnd })
  })
  observer.observe(document.body, { childList: true, subtree: true })
})`

try {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const cookies = Object.entries(server.control.session('ada'))
  await context.addCookies(cookies.map(([name, value]) => ({ name, value, url: server.url })))
  const page = await context.newPage()
  await page.goto(`${server.url}/app/location?q=1&filter=desks`)
  await page.locator('.hit-desk').first().waitFor()
  await page.waitForLoadState('networkidle')
  await page.locator('#auralo-search-input').focus()
  // Comes after the page has loaded, so only the measured part runs slowed down.
  await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })

  const runs: (typeof LIMITS)[] = []
  for (let run = 1; run <= RUNS; run++) {
    respond(run)
    // The void keeps evaluate from waiting for the promise, which resolves only after the key
    // press below. Without it the run would hang here.
    await page.evaluate(`void (window.measurement = ${measure(run)})`)
    await page.keyboard.press('a')
    runs.push(await page.evaluate('window.measurement'))
    await page.waitForTimeout(500)
  }

  for (const [name, label] of [
    ['keyPress', 'Key press shown'],
    ['firstHits', 'First hits after the response'],
  ] as const) {
    // The fourth of seven sorted times, so a single slow run cannot set the result.
    const median = runs.map(times => times[name]).sort((a, b) => a - b)[Math.floor(RUNS / 2)]!
    console.log(
      `${label}, ${desks.length} hits, CPU ${CPU_SLOWDOWN}x slower: ${median.toFixed(0)} ms (limit: ${LIMITS[name]} ms)`,
    )
    // Unlike process.exit, this lets the second limit be checked and the finally block close the
    // browser and the server.
    if (median > LIMITS[name]) process.exitCode = 1
  }
} finally {
  await browser.close()
  await server.close()
}
