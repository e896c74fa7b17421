import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import { createDemoServer } from '../demo/server'
import { galleryParts, openGallery } from './gallery'

const folder = join(import.meta.dirname, '../shots')
const built = (name: string) => join(import.meta.dirname, '../dist', name)

const screens = {
  phone: { width: 390, height: 844 },
  desktop: { width: 1280, height: 800 },
}

const page = (name: string, path: string, user = 'ada') => ({
  name,
  on: ['phone', 'desktop'] as const,
  user,
  show: (page: Page, url: string) => page.goto(url + path, { waitUntil: 'networkidle' }),
})

/** What is shown, by the name of its picture; the widths say where it matters. */
const shots: {
  name: string
  on: readonly (keyof typeof screens)[]
  user?: string
  /** Beyond the window's lower edge too. */
  whole?: boolean
  show: (page: Page, url: string) => Promise<unknown>
}[] = [
  { name: 'login', on: ['phone', 'desktop'], show: (page, url) => page.goto(url) },
  page('home', '/'),
  page('temperature', '/app/temperature'),
  {
    name: 'temperature-after-vote',
    on: ['phone', 'desktop'],
    user: 'ada',
    show: async (page, url) => {
      await page.goto(`${url}/app/temperature`)
      await page.getByRole('button', { name: 'Warm My Space' }).click()
      await page.waitForTimeout(3000)
    },
  },
  page('light-and-shade', '/app/lighting'),
  page('notifications', '/app/more/notifications'),
  page('preferences', '/app/more/preferences'),
  page('about', '/app/more/about'),
  page('invite', '/app/more/share'),
  page('rate', '/app/more/rate'),
  page('first-building', '/', 'cleo'),
  {
    name: 'phone-app-splash',
    on: ['phone'],
    show: async (page, url) => {
      await page.goto(url.replace('localhost', 'phone.birch.localhost'))
      await page.waitForTimeout(1900)
    },
  },
  {
    name: 'session-over',
    on: ['phone', 'desktop'],
    user: 'ada',
    show: async (page, url) => {
      await page.clock.install()
      await page.goto(url)
      await page.getByText('Birch House').waitFor()
      server.control.expireSession('ada')
      await page.clock.runFor(61000)
      await page.getByRole('dialog').waitFor()
    },
  },
  {
    name: 'connectivity-error',
    on: ['phone', 'desktop'],
    user: 'ada',
    show: async (page, url) => {
      await page.goto(url)
      await page.getByText('Birch House').waitFor()
      await page.context().setOffline(true)
      await page.getByText('Connectivity Error').waitFor()
    },
  },
  ...galleryParts.map(part => ({
    name: `kit-${part}`,
    on: ['phone', 'desktop'] as const,
    whole: true,
    show: (page: Page) => page.goto(`${gallery.url}?part=${part}`),
  })),
  // What only shows after a press.
  ...Object.entries({ controls: 'Add to', modals: 'Ask two questions', toasts: 'Show them' }).map(([part, name]) => ({
    name: `kit-${part}-open`,
    on: ['phone', 'desktop'] as const,
    show: async (page: Page) => {
      await page.goto(`${gallery.url}?part=${part}`)
      await page.getByRole('button', { name }).click()
    },
  })),
]

await rm(folder, { recursive: true, force: true })
await mkdir(folder, { recursive: true })
const server = await createDemoServer({ pages: { web: built('web'), phone: built('phone') } })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM! })
const gallery = await openGallery()
for (const { name, on, user, whole = false, show } of shots)
  for (const screen of on) {
    server.control.reset()
    const context = await browser.newContext({ viewport: screens[screen], deviceScaleFactor: 2, locale: 'en-US' })
    context.setDefaultTimeout(5000)
    if (user)
      for (const [cookie, value] of Object.entries(server.control.session(user)))
        await context.addCookies([{ name: cookie, value, url: server.url }])
    const page = await context.newPage()
    await show(page, server.url)
    await page.evaluate(() => document.fonts.ready)
    await page.waitForTimeout(600)
    const path = join(folder, `${screen}-${name}.png`)
    await page.screenshot({ path, fullPage: whole })
    console.log(path)
    await context.close()
  }
await browser.close()
await gallery.close()
await server.close()
