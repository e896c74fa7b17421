import multipart from '@fastify/multipart'
import type { FastifyInstance } from 'fastify'

/** Registers parsers so that URL-encoded and multipart bodies reach handlers as plain objects, as JSON does. */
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

/** Returns the body as a record, or an empty record if it is not an object. */
export const fieldsOf = (body: unknown): Record<string, unknown> =>
  typeof body === 'object' && body !== null ? (body as Record<string, unknown>) : {}
