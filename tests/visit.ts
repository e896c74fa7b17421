import type { AxeResults, RunOptions } from 'axe-core'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect } from 'vitest'
import type { Rule } from '../demo/middleware/stubbed-replies'
import { createDemoServer, type DemoServerOptions } from '../demo/server'
import type { PhoneScript } from '../src/startup/phone/fake-phone'
import { launchOptions } from '../scripts/launch-options'

const built = (name: string) => fileURLToPath(new URL(`../dist/${name}`, import.meta.url))
export const pages = { web: built('web'), phone: built('phone') }

export const PHONE = { width: 390, height: 844 }
export const DESKTOP = { width: 1280, height: 800 }

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

/** Runs axe on the page and returns its accessibility violations. */
export async function axeViolations(page: Page) {
  await page.evaluate(axe)
  const options: RunOptions = { resultTypes: ['violations'], rules: { 'target-size': { enabled: true } } }
  const { violations } = (await page.evaluate(`axe.run(${JSON.stringify(options)})`)) as AxeResults
  return violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html).join(' ')}`)
}

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** Waits until a prompt that opens by itself accepts input, which it ignores for its first 700 ms in view. */
export const waitForPrompt = (page: Page) =>
  page.getByRole('dialog').evaluate(async () => {
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
    await new Promise(resolve => setTimeout(resolve, 750))
  })

/** Presses a button of a prompt that opens by itself. */
export async function answerPrompt(page: Page, name: string | RegExp) {
  const answer = page.getByRole('dialog').getByRole('button', { name, exact: true })
  await answer.waitFor()
  await waitForPrompt(page)
  await answer.click()
}

export const userMenu = (page: Page) => page.locator('[name=toggleUserMenu]')
export async function logOut(page: Page) {
  await userMenu(page).click()
  await page.getByRole('button', { name: 'Log Out' }).click()
}

/** Lets the server carry out the page's next request of this kind, but drops the response. */
export async function loseResponse(page: Page, url: string, method = 'PATCH') {
  let isLost = false
  await page.route(url, async route => {
    if (isLost || route.request().method() !== method) return route.fallback()
    isLost = true
    await route.fetch()
    await route.abort()
  })
}

interface Visit extends BrowserContextOptions {
  /** Signs this demo user in with session cookies, skipping the login form. */
  as?: string
  /** Configures the fake phone. */
  phoneScript?: PhoneScript
  /** Lets the phone app show its location and notification prompts, which otherwise count as already shown. */
  showsPermissionPrompts?: boolean
  /** Runs before the page's own code. */
  before?: (page: Page) => unknown
}

/** Starts a demo server and a browser for one test file. The server's state is reset before each test. */
export function useBuilding(options: DemoServerOptions = {}) {
  let server: Awaited<ReturnType<typeof createDemoServer>>
  let browser: Browser
  let pageErrors: string[] = []

  beforeAll(async () => {
    server = await createDemoServer({ pages, ...options })
    browser = await chromium.launch(launchOptions)
  })
  beforeEach(() => {
    server.control.reset()
    pageErrors = []
    return async () => {
      // Chromium may hang if it is closed during a navigation.
      const pages = browser.contexts().flatMap(context => context.pages())
      await Promise.all(pages.map(page => page.waitForLoadState('load', { timeout: 3000 }).catch(() => {})))
      await Promise.all(browser.contexts().map(context => context.close()))
      expect(pageErrors, 'uncaught page errors').toEqual([])
      expect(server.control.unexpected(), 'requests that the demo server does not handle').toEqual([])
    }
  })
  afterAll(async () => {
    await browser.close()
    await server.close()
  })

  const at = (host: string) => server.url.replace('localhost', host)

  /** Opens the address in a new, isolated browser context. */
  async function visit(
    address: string,
    { as, phoneScript, showsPermissionPrompts, before, ...options }: Visit = {},
  ): Promise<Page> {
    const context = await browser.newContext({
      viewport: DESKTOP,
      locale: 'en-US',
      reducedMotion: 'reduce',
      ...options,
    })
    context.setDefaultTimeout(20_000)
    if (as)
      for (const [name, value] of Object.entries(server.control.session(as)))
        await context.addCookies([server.url, at('srv.birch.localhost')].map(url => ({ name, value, url })))
    if (phoneScript) await context.addInitScript(script => void (globalThis.phoneScript = script), phoneScript)
    if (address.includes('//phone.') && !showsPermissionPrompts)
      await context.addInitScript(() => {
        if (self !== top) return
        for (const key of ['preConnectModal', 'notificationPermissionModal']) localStorage.setItem(key, 'true')
      })
    const page = await context.newPage()
    page.on('pageerror', error => pageErrors.push(error.message))
    await before?.(page)
    await page.goto(new URL(address, server.url).href)
    return page
  }

  return {
    visit,
    /** The server URL that the fake phone uses. */
    phoneServer: () => at('srv.birch.localhost'),
    /** The URL that serves the phone app. */
    phoneApp: () => at('phone.birch.localhost'),
    /** The bodies of all requests to this path, one per line. Analytics sends a form whose `data` is in base64. */
    received: (path: string) =>
      server.control
        .requests(path)
        .map(({ body }) =>
          typeof body === 'string' ? body : Buffer.from((body as { data: string }).data, 'base64').toString(),
        )
        .join('\n'),
    /** Stubs a response and holds it back until the returned function is called. */
    hold(rule: Rule): () => void {
      let send = () => {}
      const until = new Promise<void>(resolve => (send = resolve))
      server.control.reply({ ...rule, until })
      return send
    },
    get url() {
      return server.url
    },
    get control() {
      return server.control
    },
  }
}
