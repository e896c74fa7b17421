/*
 * Provides the calendar consent routes together with a fake identity platform. The consent page
 * issues a code, which either the redirect route accepts directly or the token route exchanges for
 * tokens that the app then posts. Both ways end by adding the user to the `allowed` set, which the
 * permission status and room booking depend on. Codes, tokens and grants live in the world.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { randomUUID } from 'node:crypto'
import type { CalendarAccess } from '../../src/base/records/bookings'
import type { Id } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { escapeMarkup, showPage } from '../pages/simple-page'
import { accounts } from '../seed/accounts'
import { rooms } from '../seed/desks'
import { zones } from '../seed/locations'
import type { World } from '../world'

const TENANT = 'demo-tenant'
const PLATFORM = `/identity/${TENANT}/oauth2/v2.0`

/** The users who have granted calendar access, and the codes and tokens that the fake identity platform has issued. */
export const createAccess = () => ({
  allowed: new Set(accounts.map(({ name }) => `u-${name}`).filter(id => id !== 'u-bo')),
  codes: new Set<string>(),
  tokens: new Set<string>(),
})

/**
 * Routes for delegated calendar access. Rooms with an external calendar are booked through the user's own calendar,
 * which needs the user's consent.
 */
export function calendar(app: FastifyInstance, world: World) {
  // The sets are looked up on each use and not kept from registration, so the routes follow the
  // world's current state.
  const access = () => world.of(createAccess)
  // Recording the secret in its list is what makes it valid later, as the routes accept only
  // listed values.
  const issueSecret = (list: Set<string>) => {
    const secret = randomUUID()
    list.add(secret)
    return secret
  }

  // When no permission is needed, the user's own status is not reported. The redirect URI uses the
  // host of the request, which is also what the consent page accepts.
  function accessOf({ session: { user }, headers }: FastifyRequest, isNeeded: boolean): CalendarAccess {
    const status = access().allowed.has(user.id) ? 'permission_granted' : 'permission_required'
    return {
      permission_status: isNeeded ? status : 'permission_not_required',
      client_id: 'demo-client',
      tenant_id: TENANT,
      scope: 'Calendars.ReadWrite offline_access',
      info_message: '',
      redirect_uri: `http://${headers.host}/calendar/delegate_auth`,
    }
  }

  app.get<{ Params: { zoneId: Id } }>('/calendar/delegate_token/:zoneId', request => {
    const { zoneId } = request.params
    if (!zones.has(zoneId)) throwHttpError(404, 'no such zone')
    // A zone that is not a room also needs permission, because its undefined kind differs from
    // INTERNAL.
    return accessOf(request, rooms.get(zoneId)?.calendarKind !== 'INTERNAL')
  })

  app.get('/calendar/mymeetings_delegate_token/:providerId', request => accessOf(request, true))

  app.post('/calendar/delegate_token', ({ session: { user }, body }) => {
    // A missing token becomes the text "undefined", which is never in the set of random ids. The
    // token stays listed, so posting it again succeeds.
    if (!access().tokens.has(String(fieldsOf(body).access_token)))
      throwHttpError(400, 'not a token of the identity platform')
    access().allowed.add(user.id)
    return {}
  })

  app.get('/calendar/delegate_auth', ({ session: { user }, query }, reply) => {
    // `delete` returns whether the code was present, so checking it and using it up are one step.
    // Reloading the page therefore gives a 400, as does an unknown code.
    if (!access().codes.delete(String(fieldsOf(query).code))) throwHttpError(400, 'this code was used before')
    access().allowed.add(user.id)
    return showPage(reply, 'Your calendar is connected', '<p>Close this window to go back to the app.</p>')
  })

  // A fake of the identity platform, which is a third-party server in production.
  app.get(`${PLATFORM}/authorize`, ({ session: { user }, query, headers }, reply) => {
    const { redirect_uri: redirectUri, state } = fieldsOf(query)
    if (!String(redirectUri).startsWith(`http://${headers.host}/`)) throwHttpError(400, 'only back to this server')
    const redirectUrl = new URL(String(redirectUri))
    // The URL object encodes the values and keeps any query that the redirect URI already has.
    redirectUrl.searchParams.set('code', issueSecret(access().codes))
    redirectUrl.searchParams.set('state', String(state))
    const text = `<p>Auralo wants to read and change the calendar of ${escapeMarkup(user.whoami.name)}.</p>`
    // The address must be escaped because it contains request data and `&` between its parameters.
    const allow = `<a href="${escapeMarkup(redirectUrl.href)}">Allow</a>`
    return showPage(reply, 'Let Auralo use your calendar?', text + allow)
  })

  app.post(`${PLATFORM}/token`, { config: { open: true } }, ({ body }) => {
    const { code, refresh_token: refresh } = fieldsOf(body)
    // A code works once, while a refresh token stays in the set and can be used again. The tokens
    // are consulted only if no valid code was given.
    if (!access().codes.delete(String(code)) && !access().tokens.has(String(refresh)))
      throwHttpError(400, 'invalid_grant')
    return { access_token: issueSecret(access().tokens), refresh_token: issueSecret(access().tokens), expires_in: 3600 }
  })
}
