/*
 * Registers two routes that imitate a hosted search index: one runs a query, the other fetches a
 * record by its object id. Both check the key before they do anything else. A query takes either
 * free time ranges or the place and people records as candidates, narrows them by the typed words,
 * scores them with `rank` and returns one page with optional facet counts. The place records are
 * fixed at load time, while people and free ranges are derived from the world on each request,
 * partly through caches.
 */
import type { FastifyInstance } from 'fastify'
import type { IndexRecord } from '../../src/base/records/search'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { accounts } from '../seed/accounts'
import { findUser } from '../session/users'
import type { World } from '../world'
import { availabilityRecords } from './availability'
import { readFilter, isOneOf, type Filter } from './filters'
import { peopleRecords } from './people'
import { placeRecords } from './places'
import { beginsWords } from './words'

interface OfIndex {
  Params: { index: string; objectId: string }
}
const APPLICATION = 'x-algolia-application-id'
const KEY = 'x-algolia-api-key'
/** The default page size. */
const HITS_PER_PAGE = 20

const placeByObjectId = new Map(placeRecords.map(record => [record.objectID, record]))

const OPEN = { config: { open: true } }

function filterOf(text: string | null): Filter {
  try {
    // Without a filter every record scores 1, because a score of 0 would drop it.
    return text ? readFilter(text) : () => 1
  } catch (error) {
    throwHttpError(400, String(error))
  }
}

/** Parses a comma-separated list of "attribute:value" filters. */
const optionalFiltersOf = (text: string | null): Filter[] =>
  (text?.split(',') ?? []).map(optionalFilter => {
    // `isOneOf` does not check attribute names, so an unknown one adds no points instead of
    // causing an error as in `filters`.
    const [member = '', value = ''] = optionalFilter.split(':')
    return isOneOf(member, [value])
  })

/** Sorts records by descending score and drops those that score 0. */
function rank(records: readonly IndexRecord[], points: (record: IndexRecord) => number): IndexRecord[] {
  // Records are grouped by score and only the distinct scores are sorted. Records with equal
  // scores therefore keep their input order, which the results rely on for a stable sequence.
  const byPoints = new Map<number, IndexRecord[]>()
  for (const record of records) {
    const own = points(record)
    if (own === 0) continue
    const equals = byPoints.get(own)
    if (equals) equals.push(record)
    else byPoints.set(own, [record])
  }
  return [...byPoints].sort(([a], [b]) => b - a).flatMap(([, equals]) => equals)
}

function countBy(records: readonly IndexRecord[], member: string): Record<string, number> {
  const counts: Record<string, number> = {}
  for (const record of records) {
    // Only text values are counted. Numbers, lists and absent members are skipped, so an unknown
    // facet gives an empty object.
    const value: unknown = record[member as keyof IndexRecord]
    if (typeof value === 'string') counts[value] = (counts[value] ?? 0) + 1
  }
  return counts
}

/** A fake of the hosted search service that some companies use. It authenticates by API key, not by session. */
export function hostedIndex(app: FastifyInstance, world: World) {
  function checkKey(index: string, application: unknown, key: unknown): void {
    // Application, key and index must all belong to the same account. The test of `key` itself
    // stops a request without a key from matching an account that has no token.
    const isKnown = accounts.some(({ name }) => {
      const { algolia_app_id, algolia_token, algolia_master_index } = findUser(world, name).whoami
      return key && algolia_token === key && algolia_app_id === application && algolia_master_index === index
    })
    if (!isKnown) throwHttpError(403, 'wrong application or key')
  }

  app.post<OfIndex>('/1/indexes/:index/query', OPEN, ({ params: { index }, headers, body }) => {
    const { params, apiKey } = fieldsOf(body)
    checkKey(index, headers[APPLICATION], apiKey)
    const query = new URLSearchParams(String(params))
    const filters = query.get('filters') ?? ''
    const [fits, optionalFilters] = [filterOf(filters), optionalFiltersOf(query.get('optionalFilters'))]
    const typed = query.get('query') ?? ''
    const hasWords = beginsWords(typed)
    // Availability records are numerous, so they are built only if the filter names their search group.
    const free = (['Desk', 'Room'] as const).filter(kind => filters.includes(`${kind}Availability`))
    // The two kinds of candidates are never mixed. A free range has no name of its own, so the
    // typed words are matched against the desk or room that its `parentID` refers to.
    const records: IndexRecord[] = free.length
      ? free
          .flatMap(kind => availabilityRecords(world, kind, fits))
          .filter(({ parentID = '' }) => !typed || hasWords(placeByObjectId.get(parentID)!))
      : [...placeRecords, ...peopleRecords(world)].filter(hasWords)
    const found = rank(records, record => {
      const met = fits(record)
      // A rejected record stays at 0, whatever optional filters it meets. Otherwise a required
      // condition weighs as much as ten optional ones: two conditions and one optional match give
      // 21.
      return met && 10 * met + optionalFilters.reduce((sum, optionalFilter) => sum + optionalFilter(record), 0)
    })
    // Facets are counted over everything found, before the hits are cut to the page size.
    const facets = query.get('facets')?.split(',')
    return {
      hits: found.slice(0, Number(query.get('hitsPerPage') ?? HITS_PER_PAGE)),
      ...(facets ? { facets: Object.fromEntries(facets.map(facet => [facet, countBy(found, facet)])) } : {}),
    }
  })

  app.get<OfIndex>('/1/indexes/:index/:objectId', OPEN, ({ params: { index, objectId }, headers }) => {
    checkKey(index, headers[APPLICATION], headers[KEY])
    // Free ranges are not searched here, so their object ids end in a 404.
    const records = [...placeRecords, ...peopleRecords(world)]
    return records.find(({ objectID }) => objectID === objectId) ?? throwHttpError(404, 'no such record')
  })
}
