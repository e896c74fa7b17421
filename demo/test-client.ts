import { request as open, type IncomingHttpHeaders } from 'node:http'
import { afterAll } from 'vitest'
import type { Iso } from '../src/base/records/common'
import { createDemoServer, type DemoServerOptions } from './server'

export interface Sent {
  method?: string
  headers?: Record<string, string>
  body?: string
}
interface Got {
  status: number
  headers: IncomingHttpHeaders
  text: string
}

/** Sends an address exactly as written and follows no redirect, which `fetch` would not do. */
export const ask = (url: string, path: string, { method = 'GET', headers = {}, body }: Sent = {}) =>
  new Promise<Got>((resolve, reject) => {
    const { hostname, port } = new URL(url)
    const sent = open({ hostname, port, path, method, headers, agent: false }, reply => {
      const parts: Buffer[] = []
      reply.on('data', (part: Buffer) => parts.push(part))
      reply.on('end', () =>
        resolve({ status: reply.statusCode ?? 0, headers: reply.headers, text: Buffer.concat(parts).toString() }),
      )
    })
    sent.on('error', reject)
    sent.end(body)
  })

/** The headers of somebody who is signed in. */
export const as = ({ session, csrftoken }: { session: string; csrftoken: string }) => ({
  cookie: `session=${session}; csrftoken=${csrftoken}`,
  'x-csrftoken': csrftoken,
})

/** A demo building for the tests of one file. */
export async function openDemo(options?: DemoServerOptions) {
  const { url, control, close } = await createDemoServer(options)
  afterAll(close)

  /** Asks for somebody who is signed in, as in `send('ada', 'POST /comment/', form({ comment: 'Hi' }))`. */
  async function send<T>(user: string, request: string, { headers, body = '' }: Sent = {}): Promise<Got & { body: T }> {
    const [method = '', path = ''] = request.split(' ')
    const got = await ask(url, path, { method, headers: { ...as(control.session(user)), ...headers }, body })
    const isJson = got.headers['content-type']?.startsWith('application/json')
    return { ...got, body: (isJson ? JSON.parse(got.text) : null) as T }
  }

  /** Begins anew, at a moment that does not pass. */
  function freezeAt(now: Iso) {
    control.reset({ now })
    control.freeze(true)
    // Not a moment of the way there counts.
    control.setTime(now)
  }
  return { url, control, send, freezeAt }
}

export const FORM = { 'content-type': 'application/x-www-form-urlencoded' }
export const JSON_BODY = { 'content-type': 'application/json' }

/** Bodies in the three ways in which the app sends them. */
export const form = (fields: Record<string, string>): Sent => ({
  headers: FORM,
  body: new URLSearchParams(fields).toString(),
})
export const json = (value: unknown): Sent => ({ headers: JSON_BODY, body: JSON.stringify(value) })
export const multipart = (fields: Record<string, unknown>): Sent => ({
  headers: { 'content-type': 'multipart/form-data; boundary=x' },
  body:
    Object.entries(fields)
      .map(([name, value]) => `--x\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${String(value)}\r\n`)
      .join('') + '--x--',
})
