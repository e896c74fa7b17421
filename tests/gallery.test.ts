import type { AxeResults, RunOptions } from 'axe-core'
import { createRequire } from 'node:module'
import { chromium } from 'playwright'
import { expect, onTestFinished, test } from 'vitest'
import { openGallery } from '../scripts/gallery'
import { DESKTOP, PHONE } from './visit'

declare const axe: { run(options: RunOptions): Promise<AxeResults> }

test('every part of the interface kit can be read and used by everybody, in German too', async () => {
  const gallery = await openGallery()
  onTestFinished(gallery.close)
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM! })
  onTestFinished(() => browser.close())
  const page = await browser.newPage({ reducedMotion: 'reduce' })
  page.setDefaultTimeout(20000)
  await page.goto(`${gallery.url}?language=de`)
  await page.evaluate(() => document.fonts.ready)

  for (const viewport of [PHONE, DESKTOP]) {
    await page.setViewportSize(viewport)
    const clipped = await page.evaluate(() =>
      [...document.querySelectorAll('main, main :is(a, button, label, h1, h2, h3, p, select)')]
        .filter(element => getComputedStyle(element).display !== 'inline')
        .filter(element => element.scrollWidth > element.clientWidth + 1)
        .map(element => element.outerHTML),
    )
    expect(clipped).toEqual([])
  }

  await page.getByRole('button', { name: 'Add to' }).click()
  await page.addScriptTag({ path: createRequire(import.meta.url).resolve('axe-core/axe.min.js') })
  const { violations } = await page.evaluate(() =>
    axe.run({ runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'], resultTypes: ['violations'] }),
  )
  expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))).toEqual([])
}, 60_000)
