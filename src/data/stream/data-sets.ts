import type { Id } from '../../base/records/common'
import type { StreamData, StreamReply } from './messages'

/** One kind of data comes in several sets where it was asked for with parameters: the desks of two floors, say. */
export function dataSetKey({ dataType, responseMap: { hashableMap } }: StreamReply): string {
  if (!hashableMap) return dataType
  const members = Object.entries(hashableMap).sort(([a], [b]) => (a < b ? -1 : 1))
  return `${dataType} ${JSON.stringify(members)}`
}

const hasId = (entry: unknown): entry is { id: Id } => Boolean((entry as { id?: unknown } | null)?.id)

/** The records that can be told apart. */
export const entriesOf = ({ entries }: StreamData): { id: Id }[] =>
  Array.isArray(entries) ? entries.filter(hasId) : []

const byId = (data: StreamData) => new Map(entriesOf(data).map(entry => [entry.id, entry]))

/** What is known after a reply; a patch brings only the records that changed or came. */
export function applyReply(before: StreamData | undefined, reply: StreamReply): StreamData | undefined {
  if (reply.actionStr !== 'PATCH') return reply.responseMap
  return before && { ...before, entries: [...new Map([...byId(before), ...byId(reply.responseMap)]).values()] }
}
