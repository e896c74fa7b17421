/*
 * Checks a status body member by member, so that a malformed optional part falls back to a default
 * and the rest stays usable. `parseStatusResponse` runs the schema, and the poller works with the
 * result.
 */
import { custom, fallback, looseObject, nullish, number, optional, pipe, record, string, transform } from 'valibot'
import {
  anyRecord,
  displayName,
  flag,
  id,
  listOf,
  parsePartialReply,
  point,
  withoutNulls,
} from '../../base/parse-reply'
import type { StatusReply } from '../../base/records/comfort'

/** The response to a cancelled comfort request may omit `status`. */
export type StatusResponse = Omit<StatusReply, 'status'> & { status?: StatusReply['status'] }

const text = fallback(string(), '')
const announcements = listOf(looseObject({ headline: text, body: text }))
/**
 * A malformed id turns into null first, so it costs one entry and not the whole record.
 */
const otherModeZones = fallback(pipe(record(string(), fallback(nullish(id, null), null)), transform(withoutNulls)), {})
/**
 * `location` falls back as a whole, and without it the poller leaves the user where they are. If
 * `server_time` is unusable, the client's clock takes its place, in seconds.
 */
const statusSchema = looseObject({
  status: fallback(
    optional(custom<StatusReply['status']>(status => Array.isArray(status) && typeof status[0] === 'string')),
    undefined,
  ),
  server_time: fallback(number(), () => Date.now() / 1000),
  location: fallback(
    optional(
      looseObject({
        zone_id: id,
        visname: displayName,
        coordinates: fallback(optional(point), undefined),
        other_mode_zones: otherModeZones,
        heat_works: fallback(optional(flag, true), true),
      }),
    ),
    undefined,
  ),
  complaint_status: fallback(nullish(looseObject({ initiators: listOf(anyRecord) })), undefined),
  announcements: fallback(optional(looseObject({ error: announcements, warning: announcements })), undefined),
})

/** Returns undefined for an empty body. Throws for any other body that is not a status, such as a gateway's page. */
export const parseStatusResponse = (body: unknown): StatusResponse | undefined =>
  body ? parsePartialReply<StatusResponse>(statusSchema, body) : undefined
