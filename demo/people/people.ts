import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { Preferences, UserLookup } from '../../src/base/records/people'
import { fieldsOf } from '../middleware/bodies'
import { refuse } from '../middleware/error-response'
import { desks } from '../seed/desks'
import { people as everybody, personById, type Person } from '../seed/people'
import type { User } from '../session/users'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'
import { createPreferenceChanges, preferencesOf } from './preferences'

interface OfUser {
  Params: { id: Id; member?: string }
}

interface Asked {
  search_text?: string
  all_users?: string
}

/** A picker shows no more; whoever needs everybody says so. */
const FIRST_FEW = 20

const MEMBERS = ['weeklyPreference', 'workspaceShared', 'ehsResponder', 'firstAidAssistant', 'selectedNeighborhood']

/** Each typed word begins a word of the name or e-mail address. */
function lookUp(among: readonly Person[], { search_text: text = '', all_users: all }: Asked): UserLookup {
  const typed = text.toLowerCase().split(/\s+/)
  const found = among.filter(({ firstName, lastName, email }) => {
    const words = [firstName, lastName, email].map(word => word.toLowerCase())
    return typed.every(start => words.some(word => word.startsWith(start)))
  })
  return {
    status: 'success',
    result: (all ? found : found.slice(0, FIRST_FEW)).map(({ id, firstName, lastName, email }) => ({
      id,
      firstname: firstName,
      lastname: lastName,
      email,
    })),
  }
}

/** What people tell coworkers about themselves, and how they find each other. */
export function people(app: FastifyInstance, world: World) {
  /** Everybody sees and sets only their own. */
  const checkOwner = (user: User, id: Id) => user.id === id || refuse(403, 'not your preferences')

  app.get<OfUser>('/users/:id/preferences', ({ session: { user }, params: { id } }): Preferences => {
    checkOwner(user, id)
    return preferencesOf(world, id)
  })

  for (const path of ['/users/:id/preferences', '/users/:id/preferences/:member'])
    app.post<OfUser>(path, ({ session: { user }, params: { id, member }, body }) => {
      checkOwner(user, id)
      // The app always sends all of them; the address may name the one that counts.
      const given = Object.entries(fieldsOf(body)).filter(
        ([name, value]) => MEMBERS.includes(name) && (member ?? name) === name && value !== null,
      )
      if (given.length === 0) refuse(400, 'no preferences')
      const changes = world.of(createPreferenceChanges)
      changes.set(id, { ...changes.get(id), ...Object.fromEntries(given) })
      world.of(createWatchers).changed()
      return {}
    })

  app.get<OfUser>('/users/:id/workspace-shared', ({ params: { id } }) => {
    if (!personById.has(id)) refuse(404, 'no such person')
    return { workspaceShared: preferencesOf(world, id).workspaceShared }
  })

  const colleaguesOf = ({ id }: User) => {
    const { organization } = personById.get(id)!
    return everybody.filter(person => person.organization === organization)
  }

  app.get<{ Querystring: Asked }>('/organization/my/users', ({ session: { user }, query }) =>
    lookUp(colleaguesOf(user), query),
  )

  // Nobody books a desk for themselves this way.
  app.get<{ Querystring: Asked; Params: { deskId: Id } }>(
    '/desk/:deskId/users',
    ({ session: { user }, query, params: { deskId } }) => {
      if (!desks.has(deskId)) refuse(404, 'no such desk')
      return lookUp(
        colleaguesOf(user).filter(({ id }) => id !== user.id),
        query,
      )
    },
  )

  // The demo building sends no messages to phones.
  app.post('/firebase/update/user/device', ({ body }) => {
    const { platform, token } = fieldsOf(body)
    if (!platform || !token) refuse(400, 'platform and token')
    return {}
  })
}
