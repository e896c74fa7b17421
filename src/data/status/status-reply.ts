import { fallback, looseObject, looseTuple, optional, safeParse, string } from 'valibot'
import { flag, id, listOf } from '../../base/parse-reply'
import type { StatusReply } from '../../base/records/comfort'

/** The answer to a cancelled request may say nothing of the zone's status. */
export type StatusResponse = Omit<StatusReply, 'status'> & { status?: StatusReply['status'] }

const text = fallback(string(), '')
const announcements = listOf(looseObject({ id, headline: text, body: text }))
const statusAnswer = looseObject({
  status: fallback(optional(looseTuple([string()])), undefined),
  location: fallback(
    optional(looseObject({ zone_id: id, heat_works: fallback(optional(flag, true), true) })),
    undefined,
  ),
  announcements: fallback(optional(looseObject({ error: announcements, warning: announcements })), undefined),
})

/** Nothing for what is no answer: an empty body, or the page of some gateway. */
export function parseStatusResponse(reply: unknown): StatusResponse | undefined {
  const { success, output } = safeParse(statusAnswer, reply)
  return success ? (output as unknown as StatusResponse) : undefined
}
