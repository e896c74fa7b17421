import type { FastifyInstance } from 'fastify'
import { throwHttpError } from '../middleware/error-response'
import type { World } from '../world'
import { createSessions, type Session } from './sessions'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Skips the session check. If the route needs the session, it must look it up itself. */
    open?: boolean
  }
  interface FastifyRequest {
    session: Session
  }
}

/** Requires a session on all routes not marked `open`, and the CSRF token for all methods except GET and HEAD. */
export function guard(app: FastifyInstance, world: World): void {
  app.decorateRequest('session')
  app.addHook('preHandler', (request, _reply, done) => {
    if (request.is404 || request.routeOptions.config.open) return done()
    const session = world.of(createSessions).find(request.cookies.session)
    if (!session) throwHttpError(403, 'no session')
    const reads = request.method === 'GET' || request.method === 'HEAD'
    if (!reads && request.headers['x-csrftoken'] !== session.token) throwHttpError(403, 'wrong token')
    request.session = session
    done()
  })
}
