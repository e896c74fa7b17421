import { request as open, type IncomingHttpHeaders } from 'node:http'
import { afterAll } from 'vitest'
import type { Iso } from '../src/base/records/common'
import { createDemoServer, type DemoServerOptions } from './server'

export interface RequestOptions {
  method?: string
  headers?: Record<string, string>
  body?: string
}
interface TestResponse {
  status: number
  headers: IncomingHttpHeaders
  text: string
}

/** Sends an HTTP request. Unlike `fetch`, it does not normalize the path or follow redirects. */
export const sendRequest = (url: string, path: string, { method = 'GET', headers = {}, body }: RequestOptions = {}) =>
  new Promise<TestResponse>((resolve, reject) => {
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

/** Builds the cookie and CSRF headers for a session. */
export const as = ({ session, csrftoken }: { session: string; csrftoken: string }) => ({
  cookie: `session=${session}; csrftoken=${csrftoken}`,
  'x-csrftoken': csrftoken,
})

/** Starts a demo server for one test file and closes it after the last test. */
export async function openDemo(options?: DemoServerOptions) {
  const { url, control, close } = await createDemoServer(options)
  afterAll(close)

  /** Sends a request as a signed-in user, as in `send('ada', 'POST /comment/', form({ comment: 'Hi' }))`. */
  async function send<T>(
    user: string,
    request: string,
    { headers, body = '' }: RequestOptions = {},
  ): Promise<TestResponse & { body: T }> {
    const [method = '', path = ''] = request.split(' ')
    const response = await sendRequest(url, path, {
      method,
      headers: { ...as(control.session(user)), ...headers },
      body,
    })
    const isJson = response.headers['content-type']?.startsWith('application/json')
    return { ...response, body: (isJson ? JSON.parse(response.text) : null) as T }
  }

  /** Resets the server and freezes its clock at `now`. */
  function freezeAt(now: Iso) {
    control.reset({ now })
    control.freeze(true)
    // Sets the time again, because a millisecond may have passed between the reset and the freeze.
    control.setTime(now)
  }
  return { url, control, send, freezeAt }
}

export const FORM = { 'content-type': 'application/x-www-form-urlencoded' }
export const JSON_BODY = { 'content-type': 'application/json' }

/** `form`, `json` and `multipart` build request bodies in the three encodings that the app uses. */
export const form = (fields: Record<string, string>): RequestOptions => ({
  headers: FORM,
  body: new URLSearchParams(fields).toString(),
})
export const json = (value: unknown): RequestOptions => ({ headers: JSON_BODY, body: JSON.stringify(value) })
export const multipart = (fields: Record<string, unknown>): RequestOptions => ({
  headers: { 'content-type': 'multipart/form-data; boundary=x' },
  body:
    Object.entries(fields)
      .map(([name, value]) => `--x\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${String(value)}\r\n`)
      .join('') + '--x--',
})
