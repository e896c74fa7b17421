import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer, type AddressInfo } from 'node:net'
import { onTestFinished, vi } from 'vitest'

/** Polls from Node, because a navigation ends WebDriver's own implicit wait with "no such frame". */
const retry = <Value>(attempt: () => Promise<Value>) => vi.waitFor(attempt, { timeout: 20_000 })

async function freePort() {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  await once(probe.close(), 'close')
  return port
}

/** Starts WebKit's WebDriver on a virtual display, for the current test. Returns its URL. */
async function startDriver() {
  const screen = spawn('Xvfb', ['-displayfd', '1', '-nolisten', 'tcp'], { stdio: ['ignore', 'pipe', 'ignore'] })
  onTestFinished(() => void screen.kill())
  const DISPLAY = `:${String(await once(screen.stdout, 'data')).trim()}`
  const port = await freePort()
  // With the locale "C", `navigator.language` is invalid and formatting any date throws.
  const env = { ...process.env, DISPLAY, LC_ALL: 'en_US.UTF-8' }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore', detached: true })
  onTestFinished(() => void process.kill(-driver.pid!, 'SIGKILL'))
  const url = `http://127.0.0.1:${port}`
  await retry(() => fetch(`${url}/status`))
  return url
}

/** Opens WebKit, the engine of every iPhone. */
export async function openWebKit() {
  let url = await startDriver()
  async function send<Value>(path: string, body: object = {}) {
    const response = await fetch(url + path, { method: 'POST', body: JSON.stringify(body) })
    const { value } = (await response.json()) as { value: Value }
    if (!response.ok) throw new Error(`${path}: ${JSON.stringify([body, value])}`)
    return value
  }
  url += `/session/${(await send<{ sessionId: string }>('/session', { capabilities: {} })).sessionId}`

  const find = (xpath: string) =>
    retry(() => send<Record<string, string>>('/element', { using: 'xpath', value: xpath }))
  /** Uses the Enter key, because a click silently misses an element that is still moving. */
  const press = (text: string) =>
    retry(async () => {
      const [id] = Object.values(await find(`(//a|//button)[contains(., "${text}")]`))
      await send(`/element/${id}/value`, { text: '\uE007' })
    })
  const waitForText = (text: string) => find(`//body[contains(normalize-space(), "${text}")]`)
  return { send, find, press, waitForText }
}
