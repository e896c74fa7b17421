/*
 * Serves notices from a fixed list and remembers which of them a user has read. The two listing
 * routes share `listFor` and differ only in the scope ids they pass: the user's organisation, or
 * the values in the query. Read marks are kept in `world` by user name, apart from the notices, so
 * marking one changes what later lists show for that user alone.
 */
import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { NoticeList } from '../../src/base/records/people'
import { fieldsOf } from '../middleware/bodies'
import type { User } from '../session/users'
import type { World } from '../world'

interface Notice {
  id: Id
  /**
   * Sent to the app exactly as spelled here, mixed case included.
   */
  level: 'ALERT' | 'Warning' | 'info'
  headline: string
  body: string
  /** The scope: an organisation id for a global notice; a portfolio, building, floor or zone id for a local one. */
  concerns: Id
}

/**
 * Filtering keeps this order, so it is also the order in the responses.
 */
const notices: readonly Notice[] = [
  {
    id: 'nt-1',
    level: 'ALERT',
    headline: 'Lift B is out of order',
    body: 'It runs again from 5 pm. Please take lift A or the stairs beside it.',
    concerns: 'org-birch',
  },
  {
    id: 'nt-2',
    level: 'Warning',
    headline: 'Fire drill on Thursday at 11',
    body: 'Leave by the nearest exit and meet on the lawn. It takes a quarter of an hour.',
    concerns: 'org-birch',
  },
  {
    id: 'nt-3',
    level: 'info',
    headline: 'Sixty new places for bikes',
    body: 'The bike room beside the main entrance is open, with a pump and sockets for e-bikes.',
    concerns: 'org-birch',
  },
  {
    id: 'nt-4',
    level: 'info',
    headline: 'The roof garden is open again',
    body: 'Coffee is served there from 9 to 16, as long as it stays dry.',
    concerns: 'b-hq',
  },
  {
    id: 'nt-5',
    level: 'Warning',
    headline: 'Quiet, please: recordings on floor 3',
    body: 'The rooms Oak and Elm are studios until Friday.',
    concerns: 'fhq3',
  },
  {
    id: 'nt-6',
    level: 'Warning',
    headline: 'The laser cutter rests',
    body: 'A new filter comes on Wednesday. The workshop itself stays open.',
    concerns: 'b-works',
  },
  {
    id: 'nt-7',
    level: 'info',
    headline: 'Ferries every ten minutes',
    body: 'The pier across the street has its summer timetable back.',
    concerns: 'org-harbor',
  },
]

/** Ids of the notices marked as read, by user name. */
const createRead = () => new Map<string, Set<unknown>>()

/** Routes for global and location-specific notices. */
export function notifications(app: FastifyInstance, world: World) {
  // For a user without marks this returns a new empty set that is not stored; only `mark_read`
  // writes to the map.
  const readBy = ({ name }: User) => world.of(createRead).get(name) ?? new Set<unknown>()

  // Scopes match by exact id and are not inherited: asking for `b-hq` does not bring in the notice
  // for `fhq3`, whose id must be passed as well.
  function listFor(user: User, places: unknown[]): NoticeList {
    const read = readBy(user)
    const list = notices
      .filter(({ concerns }) => places.includes(concerns))
      .map(({ id, level, headline, body }) => ({
        obfuscated_id: id,
        is_read: read.has(id),
        notification_level: level,
        headline,
        body,
      }))
    // Counts only within the requested scope. A member of `org-birch` who has read just `nt-1`
    // gets three global notices and a total of 2.
    const total_unread_notifications = list.filter(({ is_read }) => !is_read).length
    return { notifications_data: { notifications: list, total_unread_notifications } }
  }

  app.get('/api/v1/notifications/global', ({ session: { user } }) => listFor(user, [user.whoami.organization_id]))

  // Only the values of the query matter. The parameter names are ignored, so building, floor and
  // zone ids can come under any name.
  app.get('/api/v1/notifications/location', ({ session: { user }, query }) =>
    listFor(user, Object.values(fieldsOf(query))),
  )

  app.post('/api/v1/notifications/mark_read', ({ session: { user }, body }) => {
    const { notification_ids: ids } = fieldsOf(body)
    // New ids are added to the earlier ones, so a notice never becomes unread through this route.
    // Repeated ids collapse in the set, and a value that is not a list adds nothing. An id that
    // belongs to no notice is stored but has no effect on the lists.
    world.of(createRead).set(user.name, new Set([...readBy(user), ...(Array.isArray(ids) ? (ids as unknown[]) : [])]))
    return {}
  })
}
