import type { FastifyInstance } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import type { World } from '../world'
import { matchesUrl } from './match-url'

interface Entry {
  method: string
  /** Includes the query string. */
  path: string
  headers: IncomingHttpHeaders
  body: unknown
  /** 0 until the response has been sent. */
  status: number
}

declare module 'fastify' {
  interface FastifyRequest {
    entry: Entry | undefined
  }
}

/** Caps the log, because a kiosk may keep polling for weeks. */
const MAX_ENTRIES = 2000
const createLog = (): Entry[] => []

/** Records each request and its response status, for tests to inspect. */
export function logRequests(app: FastifyInstance, world: World) {
  app.decorateRequest('entry')
  app.addHook('preHandler', (request, _reply, done) => {
    if (request.url.startsWith('/__demo')) return done()
    const { method, originalUrl, headers, body } = request
    // Login bodies are not logged: a user may have typed a real password by mistake.
    const isSignIn = request.routeOptions.url === '/login'
    request.entry = { method, path: originalUrl, headers, body: isSignIn ? null : (body ?? null), status: 0 }
    const log = world.of(createLog)
    log.push(request.entry)
    if (log.length > MAX_ENTRIES) log.shift()
    done()
  })
  app.addHook('onResponse', (request, reply, done) => {
    if (request.entry) request.entry.status = reply.statusCode
    done()
  })

  return {
    requests: (path = '*'): Entry[] => world.of(createLog).filter(entry => matchesUrl(path, entry.path)),
    unexpected: (): readonly string[] => world.unexpected,
  }
}
