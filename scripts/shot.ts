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

/** A shot of the page at this path, as it looks when it has loaded. */
export const pageShot = (name: string, path: string, user = 'ada'): Shot => ({
  name,
  user,
  show: (page, { url }) => page.goto(url + path, { waitUntil: 'networkidle' }),
})
