import type { BrowserContextOptions, Page } from 'playwright'
import type { createDemoServer } from '../demo/server'

export const viewports = {
  phone: { width: 390, height: 844 },
  desktop: { width: 1280, height: 800 },
  kiosk: { width: 1920, height: 1080 },
}

export interface ShotContext {
  /** The demo building's address. */
  url: string
  control: Awaited<ReturnType<typeof createDemoServer>>['control']
  /** Starts the kit's gallery on first use and returns its address. */
  galleryUrl: () => Promise<string>
}

/** One screenshot per viewport. Each file in `scripts/shots` exports a list of these as `shots`. */
export interface Shot {
  name: string
  /** Default: phone and desktop. */
  on?: readonly (keyof typeof viewports)[]
  /** The demo account that is signed in. */
  user?: string
  /** Starts the demo building's clock and the page's clock at this ISO time. */
  now?: string
  /** Includes what lies below the viewport. */
  fullPage?: boolean
  /** Overrides for the browser context, such as a locale or a taller viewport. */
  browser?: BrowserContextOptions
  show: (page: Page, context: ShotContext) => Promise<unknown>
}

/** Waits for the page's data. Playwright's "networkidle" sometimes never comes on a page with frames, such as home. */
export async function waitUntilLoaded(page: Page) {
  await page.locator('.frame--loaded').waitFor()
  await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {})
  await page.locator('.placeholder:visible').first().waitFor({ state: 'detached' })
}

/** A shot of the page at this path, as it looks when it has loaded. */
export const pageShot = (name: string, path: string, user = 'ada'): Shot => ({
  name,
  user,
  async show(page, { url }) {
    await page.goto(url + path)
    await waitUntilLoaded(page)
  },
})
