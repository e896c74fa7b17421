/*
 * Adds the headers that let pages from another origin call the server, and answers `OPTIONS`
 * requests itself.
 */
import type { FastifyInstance } from 'fastify'

const ALLOWED = {
  'access-control-allow-methods': 'GET, POST, PATCH',
  'access-control-allow-headers':
    'accept, content-type, x-csrftoken, uuid, platform, x-algolia-application-id, x-algolia-api-key',
}

/** Enables CORS, because the phone build runs on another origin. The control interface (`/__demo/`) is excluded. */
export function allowOtherOrigins(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    const { origin, host } = request.headers
    const isShared = !request.url.startsWith('/__demo/')
    // Also set when no `Origin` was sent, since caches must know that the response depends on it.
    if (isShared) reply.header('vary', 'Origin')
    if (isShared && origin && origin !== `http://${host}`)
      reply.headers({
        'access-control-allow-origin': origin,
        'access-control-allow-credentials': 'true',
        'access-control-expose-headers': 'Auralo-Api-Version',
      })
    // Replying here ends the request before a handler runs. Control paths get a bare 204.
    if (request.method === 'OPTIONS')
      return reply
        .code(204)
        .headers(isShared ? ALLOWED : {})
        .send()
  })
}
