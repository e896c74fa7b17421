/*
 * Renders the component gallery in German at a phone's and a desktop's size, looks for elements
 * whose content is wider than their box, and then runs the accessibility check with "Add to"
 * pressed.
 */
import { chromium } from 'playwright'
import { expect, onTestFinished, test } from 'vitest'
import { openGallery } from '../scripts/gallery'
import { axeViolations, DESKTOP, PHONE } from './visit'
import { launchOptions } from '../scripts/launch-options'

test('the component gallery in German has no clipped text and no accessibility violations', async () => {
  const gallery = await openGallery()
  onTestFinished(gallery.close)
  const browser = await chromium.launch(launchOptions)
  onTestFinished(() => browser.close())
  const page = await browser.newPage({ reducedMotion: 'reduce' })
  await page.goto(`${gallery.url}?language=de`, { timeout: 50_000 })
  // Text widths are only final once the fonts have loaded.
  await page.evaluate(() => document.fonts.ready)

  for (const viewport of [PHONE, DESKTOP]) {
    await page.setViewportSize(viewport)
    // Inline elements are left out because their clientWidth is 0. The one pixel of tolerance
    // absorbs rounding: content of 101 in a box of 100 passes, 102 does not.
    const clipped = await page.evaluate(() =>
      [...document.querySelectorAll('main, main :is(a, button, label, h1, h2, h3, p, select)')]
        .filter(element => getComputedStyle(element).display !== 'inline')
        .filter(element => element.scrollWidth > element.clientWidth + 1)
        .map(element => element.outerHTML),
    )
    expect(clipped).toEqual([])
  }

  await page.getByRole('button', { name: 'Add to' }).click()
  expect(await axeViolations(page)).toEqual([])
})
