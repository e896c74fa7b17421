/*
 * Takes the screenshots defined by the modules in `scripts/shots` and saves them as PNG files. One
 * demo server, which serves the web and phone pages already built into `dist`, and one Chromium
 * are shared by the whole run. Shots are taken strictly one after another, because `take` resets
 * the server's state before each. A new browser context per shot keeps cookies from carrying over.
 */
import { mkdir, readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium } from 'playwright'
import { createDemoServer } from '../demo/server'
import { openGallery } from './gallery'
import { viewports, type Shot, type ShotContext } from './shot'
import { launchOptions } from './launch-options'

const folder = join(import.meta.dirname, '../shots')
const built = (name: string) => join(import.meta.dirname, '../dist', name)

/** Only shots whose names contain one of the arguments are taken; without arguments, all. */
const filters = process.argv.slice(2)
const files = await readdir(join(import.meta.dirname, 'shots'))
const lists = await Promise.all(files.map(file => import(`./shots/${file}`) as Promise<{ shots: Shot[] }>))
const shots = lists
  .flatMap(list => list.shots)
  .filter(({ name }) => !filters.length || filters.some(filter => name.includes(filter)))

// A filtered run replaces just its own pictures. A full run empties the folder first, so that
// pictures of deleted shots do not linger.
if (!filters.length) await rm(folder, { recursive: true, force: true })
await mkdir(folder, { recursive: true })
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch(launchOptions)
let gallery: Awaited<ReturnType<typeof openGallery>> | undefined
const shotContext: ShotContext = {
  url: server.url,
  control: server.control,
  galleryUrl: async () => (gallery ??= await openGallery()).url,
}

try {
  for (const shot of shots)
    for (const viewport of shot.on ?? (['phone', 'desktop'] as const)) await take(shot, viewport)
} finally {
  await browser.close()
  await gallery?.close()
  await server.close()
}

async function take({ name, user, now, fullPage = false, show, ...shot }: Shot, viewport: keyof typeof viewports) {
  server.control.reset(now ? { now } : undefined)
  const context = await browser.newContext({
    viewport: viewports[viewport],
    deviceScaleFactor: viewport === 'phone' ? 2 : 1,
    locale: 'en-US',
    ...shot.browser,
  })
  context.setDefaultTimeout(20_000)
  if (user)
    for (const [cookie, value] of Object.entries(server.control.session(user)))
      await context.addCookies([{ name: cookie, value, url: server.url }])
  const page = await context.newPage()
  // Set before `show` runs, so that the page starts with the same time that the server was reset
  // to.
  if (now) await page.clock.setSystemTime(now)
  await show(page, shotContext)
  // A picture taken earlier could still show text in a fallback font.
  await page.evaluate(() => document.fonts.ready)
  await page.waitForTimeout(600)
  const path = join(folder, `${viewport}-${name}.png`)
  await page.screenshot({ path, fullPage })
  console.log(path)
  await context.close()
}
