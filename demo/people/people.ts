import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { Preferences, UserLookup } from '../../src/base/records/people'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { desks } from '../seed/desks'
import { people as everybody, personById, type Person } from '../seed/people'
import type { User } from '../session/users'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'
import { createPreferenceChanges, preferencesOf } from './preferences'

interface OfUser {
  Params: { id: Id; member?: string }
}

interface Query {
  search_text?: string
  all_users?: string
}

/** The result limit, unless the request sets `all_users`. */
const MAX_RESULTS = 20

const MEMBERS = ['weeklyPreference', 'workspaceShared', 'ehsResponder', 'firstAidAssistant', 'selectedNeighborhood']

/** Finds people for whom every search word is a prefix of the first name, last name or e-mail address. */
function lookUp(among: readonly Person[], { search_text: text = '', all_users: all }: Query): UserLookup {
  const typed = text.toLowerCase().split(/\s+/)
  const found = among.filter(({ firstName, lastName, email }) => {
    const words = [firstName, lastName, email].map(word => word.toLowerCase())
    return typed.every(start => words.some(word => word.startsWith(start)))
  })
  return {
    status: 'success',
    result: (all ? found : found.slice(0, MAX_RESULTS)).map(({ id, firstName, lastName, email }) => ({
      id,
      firstname: firstName,
      lastname: lastName,
      email,
    })),
  }
}

/** Routes for user preferences, coworker lookup and push registration. */
export function people(app: FastifyInstance, world: World) {
  /** Users may read and change only their own preferences. */
  const checkOwner = (user: User, id: Id) => user.id === id || throwHttpError(403, 'not your preferences')

  app.get<OfUser>('/users/:id/preferences', ({ session: { user }, params: { id } }): Preferences => {
    checkOwner(user, id)
    return preferencesOf(world, id)
  })

  for (const path of ['/users/:id/preferences', '/users/:id/preferences/:member'])
    app.post<OfUser>(path, ({ session: { user }, params: { id, member }, body }) => {
      checkOwner(user, id)
      // The app always sends all preferences. If the URL names one, only that one is saved.
      const given = Object.entries(fieldsOf(body)).filter(
        ([name, value]) => MEMBERS.includes(name) && (member ?? name) === name && value !== null,
      )
      if (given.length === 0) throwHttpError(400, 'no preferences')
      const changes = world.of(createPreferenceChanges)
      changes.set(id, { ...changes.get(id), ...Object.fromEntries(given) })
      world.of(createWatchers).changed()
      return {}
    })

  app.get<OfUser>('/users/:id/workspace-shared', ({ params: { id } }) => {
    if (!personById.has(id)) throwHttpError(404, 'no such person')
    return { workspaceShared: preferencesOf(world, id).workspaceShared }
  })

  const colleaguesOf = ({ id }: User) => {
    const { organization } = personById.get(id)!
    return everybody.filter(person => person.organization === organization)
  }

  app.get<{ Querystring: Query }>('/organization/my/users', ({ session: { user }, query }) =>
    lookUp(colleaguesOf(user), query),
  )

  // Lists the coworkers a desk can be booked for, so the current user is excluded.
  app.get<{ Querystring: Query; Params: { deskId: Id } }>(
    '/desk/:deskId/users',
    ({ session: { user }, query, params: { deskId } }) => {
      if (!desks.has(deskId)) throwHttpError(404, 'no such desk')
      return lookUp(
        colleaguesOf(user).filter(({ id }) => id !== user.id),
        query,
      )
    },
  )

  // Accepts the device token but ignores it: the demo server sends no push notifications.
  app.post('/firebase/update/user/device', ({ body }) => {
    const { platform, token } = fieldsOf(body)
    if (!platform || !token) throwHttpError(400, 'platform and token')
    return {}
  })
}
