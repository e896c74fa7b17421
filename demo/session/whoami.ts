/*
 * Serves the signed-in user's profile and lets the user change the temperature unit and a set of
 * boolean properties. Changes are written straight into the user object held by the session, so
 * the next read returns them.
 */
import type { FastifyInstance } from 'fastify'
import type { WhoamiReply } from '../../src/base/records/session'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { DAY } from '../seed/days'
import type { World } from '../world'
import { findUser } from './users'

/** Routes for the signed-in user's profile and properties. */
export function whoami(app: FastifyInstance, world: World) {
  app.get('/whoami', ({ session, socket }): WhoamiReply => {
    const { whoami } = session.user
    // The clock counts milliseconds, but this field is sent in whole seconds, one day ahead. The
    // profile is spread last below, so a value stored there wins over the computed one.
    const searchEnds = Math.floor((world.clock.now() + DAY) / 1000)
    return {
      ...(whoami.algolia_token ? { algolia_token_valid_until: searchEnds } : {}),
      auralo_raven_public_dsn: `http://demo@localhost:${socket.localPort}/1`,
      ...whoami,
    }
  })

  app.post('/whoami', ({ session, body }) => {
    const { temperature_unit: unit } = fieldsOf(body)
    if (unit !== 'C' && unit !== 'F') throwHttpError(400, 'temperature_unit is C or F')
    session.user.whoami.temperature_unit = unit
    return {}
  })

  app.post('/user_properties', ({ session, body }) => {
    // Only true and "true" count as true: "1" becomes false. Properties the request does not name
    // keep their value.
    const properties = Object.entries(fieldsOf(body)).map(([name, value]) => [name, value === true || value === 'true'])
    Object.assign(session.user.whoami.properties, Object.fromEntries(properties))
    return {}
  })

  return {
    user(name: string, change: Partial<WhoamiReply>): void {
      Object.assign(findUser(world, name).whoami, change)
    },
  }
}
