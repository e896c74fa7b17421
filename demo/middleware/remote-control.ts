import type { FastifyInstance } from 'fastify'
import { throwHttpError } from './error-response'

/** Loopback host names. Checking the Host header against them prevents DNS rebinding attacks. */
const LOOPBACK = /^(127\.0\.0\.1|\[::1\]|([\w-]+\.)*localhost)(:\d+)?$/

/** The control interface for browser tests: `POST /__demo/<method>` with a JSON list of arguments. */
export function openControl(app: FastifyInstance, control: object): void {
  const methods = new Map<string, unknown>(Object.entries(control))
  app.post<{ Params: { method: string } }>('/__demo/:method', { config: { open: true } }, (request, reply) => {
    if (!LOOPBACK.test(request.headers.host ?? '')) throwHttpError(403, 'only from this machine')
    if (!request.headers['content-type']?.startsWith('application/json')) throwHttpError(415, 'JSON only')
    const method = methods.get(request.params.method)
    if (typeof method !== 'function') throwHttpError(404, `no method ${request.params.method}`)
    if (!Array.isArray(request.body)) throwHttpError(400, 'a list of arguments')
    try {
      const result: unknown = (method as (...list: unknown[]) => unknown)(...(request.body as unknown[]))
      return reply.type('application/json').send(JSON.stringify(result ?? null))
    } catch (error) {
      throwHttpError(400, String(error))
    }
  })
}
