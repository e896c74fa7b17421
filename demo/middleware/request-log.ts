import type { FastifyInstance } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import type { World } from '../world'
import { fits } from './addresses'

interface Entry {
  method: string
  /** With its query. */
  path: string
  headers: IncomingHttpHeaders
  body: unknown
  /** 0 as long as there is no answer. */
  status: number
}

declare module 'fastify' {
  interface FastifyRequest {
    entry: Entry | undefined
  }
}

/** A lobby screen asks for weeks; nobody reads what it asked yesterday. */
const LONGEST = 2000
const createJournal = (): Entry[] => []

/** Remembers what the app asked and how it was answered. */
export function logRequests(app: FastifyInstance, world: World) {
  app.decorateRequest('entry')
  app.addHook('preHandler', (request, _reply, done) => {
    if (request.url.startsWith('/__demo')) return done()
    const { method, originalUrl, headers, body } = request
    // Somebody may have typed a real password by mistake.
    const isSignIn = request.routeOptions.url === '/login'
    request.entry = { method, path: originalUrl, headers, body: isSignIn ? null : (body ?? null), status: 0 }
    const journal = world.of(createJournal)
    journal.push(request.entry)
    if (journal.length > LONGEST) journal.shift()
    done()
  })
  app.addHook('onResponse', (request, reply, done) => {
    if (request.entry) request.entry.status = reply.statusCode
    done()
  })

  return {
    requests: (path = '*'): Entry[] => world.of(createJournal).filter(entry => fits(path, entry.path)),
    unexpected: (): readonly string[] => world.unexpected,
  }
}
