import type { FastifyInstance } from 'fastify'
import { refuse } from '../middleware/error-response'
import type { World } from '../world'
import { createSessions, type Session } from './sessions'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Answers without a session too; such a route asks `sessions` itself. */
    open?: boolean
  }
  interface FastifyRequest {
    session: Session
  }
}

/** Lets nobody in without a session, and nobody change anything without its token. */
export function guard(app: FastifyInstance, world: World): void {
  app.decorateRequest('session')
  app.addHook('preHandler', (request, _reply, done) => {
    if (request.is404 || request.routeOptions.config.open) return done()
    const session = world.of(createSessions).find(request.cookies.session)
    if (!session) refuse(403, 'no session')
    const reads = request.method === 'GET' || request.method === 'HEAD'
    if (!reads && request.headers['x-csrftoken'] !== session.token) refuse(403, 'wrong token')
    request.session = session
    done()
  })
}
