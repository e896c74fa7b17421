/*
 * Serves the choices for a work request and the users of a building, and validates work orders
 * without storing them. Both GET routes find the building by its short name and end in a 404 if
 * there is none. An invalid order is still answered normally, but with `success: false`.
 */
import type { FastifyInstance } from 'fastify'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { sites } from '../seed/buildings'
import { people } from '../seed/people'

/**
 * The path must contain a `client` part, but neither route reads it.
 */
interface OfClient {
  Params: { short: string; client: string }
}

/** Work request options: type > category > subcategory > responsible group. */
export const CHOICES = {
  Building: {
    Doors: { 'Does not close': 'GROUP-2', 'Key card is refused': 'GROUP-4' },
    Plumbing: { 'Tap drips': 'GROUP-3', 'Drain is blocked': 'GROUP-3' },
    Windows: { 'Does not open': 'GROUP-2', 'Glass is broken': 'GROUP-2' },
  },
  Cleaning: {
    Kitchen: { 'Dishwasher is full': 'GROUP-5', Spill: 'GROUP-5' },
    Office: { Carpet: 'GROUP-5', 'Waste bin': 'GROUP-5' },
  },
  IT: {
    Printer: { 'Paper jam': 'GROUP-7', 'Toner is empty': 'GROUP-7' },
    Screen: { 'Stays dark': 'GROUP-8', 'Cable is missing': 'GROUP-8' },
  },
}

/** Makes the list of users as long as a large company's. */
const CONTRACTORS = Array.from({ length: 3000 }, (_, i) => ({
  name: `Contractor ${i + 1}`,
  email: `contractor-${i + 1}@birch.test`,
}))

/** The issues that the work request page offers. */
export const TAGS = [
  { value: 'leak', text: 'Leak' },
  { value: 'noise', text: 'Noise' },
  { value: 'cleaning', text: 'Cleaning' },
  { value: 'furniture', text: 'Furniture' },
  { value: 'other', text: 'Other' },
]

/** Routes for work requests to the facility staff. */
export function workRequests(app: FastifyInstance) {
  const find = (short: string) =>
    sites.find(({ record }) => record.shortname === short)?.record ?? throwHttpError(404, 'no such building')

  app.post('/work_order', ({ body }) => {
    const { tags, comment, isAnonymous, deskId } = fieldsOf(body)
    // The length check is needed because `every` is true for an empty list. One unknown tag makes
    // the whole order invalid.
    const hasTags = Array.isArray(tags) && tags.length > 0 && tags.every(tag => TAGS.some(({ value }) => value === tag))
    // The comment must be text, but may be blank unless `other` is chosen: with an empty comment,
    // `['leak']` passes and `['leak', 'other']` fails.
    const hasComment = typeof comment === 'string' && (!hasTags || !tags.includes('other') || comment.trim() !== '')
    // An order without a desk has to send `null`; leaving the field out fails.
    const hasDesk = deskId === null || typeof deskId === 'string'
    return { success: hasTags && hasComment && hasDesk && typeof isAnonymous === 'boolean' }
  })

  app.get<OfClient>('/work_request_data/:short/:client', ({ params }) => ({
    [find(params.short).shortname.toUpperCase()]: CHOICES,
  }))

  app.get<OfClient>('/user_list/:short/:client', ({ params }) => {
    const { id } = find(params.short)
    const list = people.filter(({ buildingId }) => buildingId === id)
    const users = list.map(({ firstName, lastName, email }) => ({ name: `${firstName} ${lastName}`, email }))
    // The building's own people come first, so entry 0 is one of them if there are any. The same
    // 3000 contractors follow for every building.
    return { user_list: [...users, ...CONTRACTORS] }
  })
}
