import multipart from '@fastify/multipart'
import type { FastifyInstance } from 'fastify'

/** The app sends forms, JSON and multipart forms; a handler finds a plain record in each case. */
export async function readBodies(app: FastifyInstance): Promise<void> {
  await app.register(multipart, { attachFieldsToBody: 'keyValues' })
  app.addContentTypeParser<string>(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, done) => {
      done(null, Object.fromEntries(new URLSearchParams(text)))
    },
  )
}

/** The members of a body, whatever was sent. */
export const fieldsOf = (body: unknown): Record<string, unknown> =>
  typeof body === 'object' && body !== null ? (body as Record<string, unknown>) : {}
