import type { FastifyInstance } from 'fastify'
import { refuse } from './error-response'

/** Names that only this machine can mean: a page from elsewhere that points its own name here is kept out. */
const LOOPBACK = /^(127\.0\.0\.1|\[::1\]|([\w-]+\.)*localhost)(:\d+)?$/

/** The control interface for browser tests: `POST /__demo/<method>` with a JSON list of arguments. */
export function openControl(app: FastifyInstance, control: object): void {
  const methods = new Map<string, unknown>(Object.entries(control))
  app.post<{ Params: { method: string } }>('/__demo/:method', { config: { open: true } }, (request, reply) => {
    if (!LOOPBACK.test(request.headers.host ?? '')) refuse(403, 'only from this machine')
    if (!request.headers['content-type']?.startsWith('application/json')) refuse(415, 'JSON only')
    const method = methods.get(request.params.method)
    if (typeof method !== 'function') refuse(404, `no method ${request.params.method}`)
    if (!Array.isArray(request.body)) refuse(400, 'a list of arguments')
    try {
      const result: unknown = (method as (...list: unknown[]) => unknown)(...(request.body as unknown[]))
      return reply.type('application/json').send(JSON.stringify(result ?? null))
    } catch (error) {
      refuse(400, String(error))
    }
  })
}
