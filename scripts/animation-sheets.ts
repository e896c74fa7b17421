// `CHROMIUM=/usr/bin/chromium npx tsx scripts/animation-sheets.ts [folder]` renders a row of frames for every status
// animation. Rows are numbered, not named, so that a reviewer can check that each one is understood without a label.
import { mkdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium } from 'playwright'
import { createServer } from 'vite'
import { createSSRApp, type Component } from 'vue'
import { renderToString } from 'vue/server-renderer'
import type { Composition } from '../src/comfort/animations/composition'
import { launchOptions } from './launch-options'

const root = join(import.meta.dirname, '..')
const folder = process.argv[2] ?? join(root, 'shots/animations')
const rowsOnSheet = 6

/**
 * Vite compiles the .vue file and its imports for Node. In middleware mode it opens no port of its
 * own.
 */
const vite = await createServer({ root, appType: 'custom', server: { middlewareMode: true, ws: false } })
const load = <Module>(file: string) => vite.ssrLoadModule(`/src/comfort/animations/${file}`) as Promise<Module>
const { compositions } = await load<{ compositions: Record<string, Composition> }>('compositions/index.ts')
const { default: Frame } = await load<{ default: Component }>('composition-frame.vue')

/**
 * Renders one animation to static markup and logs its number and name, which is the key to the
 * unnamed rows on the sheets.
 */
async function row([name, composition]: [string, Composition], index: number) {
  console.log(`${index + 1} ${name}`)
  // An end of 0 means a still picture, which needs one frame. Otherwise the last frame lies just
  // before the end: for an end of 1000 the times are 0, 200, 400, 600, 800 and 999.
  const times = composition.end === 0 ? [0] : [0, 0.2, 0.4, 0.6, 0.8, 0.999].map(part => part * composition.end)
  const frames = await Promise.all(times.map(time => renderToString(createSSRApp(Frame, { composition, time }))))
  return `<p>${index + 1}${frames.join('')}</p>`
}
const rows = await Promise.all(Object.entries(compositions).map(row))
await vite.close()

const tokens = await readFile(join(root, 'src/kit/styles/tokens.css'), 'utf8')
/**
 * The tokens are put inline, since the page is set from a string and loads no stylesheet.
 */
const styles = `${tokens} body { margin: 8px; font: var(--f-2) } p { display: inline-block; margin: 0 } svg { width: 300px; margin: 4px; background: #fff }`
await mkdir(folder, { recursive: true })
const browser = await chromium.launch(launchOptions)
/**
 * The low height lets fullPage fit the image to its rows, without blank space under a short last
 * sheet.
 */
const page = await browser.newPage({ viewport: { width: 1920, height: 100 } })
// With 14 rows, `first` is 0, 6 and 12, which gives sheet-1 to sheet-3.
for (let first = 0; first < rows.length; first += rowsOnSheet) {
  await page.setContent(`<style>${styles}</style>${rows.slice(first, first + rowsOnSheet).join('')}`)
  await page.screenshot({ path: join(folder, `sheet-${first / rowsOnSheet + 1}.png`), fullPage: true })
}
await browser.close()
