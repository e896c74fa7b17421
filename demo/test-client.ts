import { request as open, type IncomingHttpHeaders } from 'node:http'

interface Sent {
  method?: string
  headers?: Record<string, string>
  body?: string
}
export interface Got {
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

export const FORM = { 'content-type': 'application/x-www-form-urlencoded' }
export const JSON_BODY = { 'content-type': 'application/json' }

/** The headers of somebody who is signed in. */
export const as = ({ session, csrftoken }: { session: string; csrftoken: string }) => ({
  cookie: `session=${session}; csrftoken=${csrftoken}`,
  'x-csrftoken': csrftoken,
})
