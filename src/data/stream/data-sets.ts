import type { Id } from '../../base/records/common'
import type { StreamData, StreamReply } from './messages'

/**
 * Identifies a reply's data set. A data type has one set per combination of parameters, such as the desks of each
 * floor.
 */
export function dataSetKey({ dataType, responseMap: { hashableMap } }: StreamReply): string {
  if (!hashableMap) return dataType
  const members = Object.entries(hashableMap).sort(([a], [b]) => (a < b ? -1 : 1))
  return `${dataType} ${JSON.stringify(members)}`
}

const hasId = (entry: unknown): entry is { id: Id } => Boolean((entry as { id?: unknown } | null)?.id)

/** The entries that have an id; others are dropped. */
export const entriesOf = ({ entries }: StreamData): { id: Id }[] =>
  Array.isArray(entries) ? entries.filter(hasId) : []

const byId = (data: StreamData) => new Map(entriesOf(data).map(entry => [String(entry.id), entry]))

/**
 * Returns the data after a reply. A PATCH holds only changed or added records and is merged; other replies replace it.
 */
export function applyReply(before: StreamData | undefined, reply: StreamReply): StreamData | undefined {
  if (reply.actionStr !== 'PATCH') return reply.responseMap
  return before && { ...before, entries: [...new Map([...byId(before), ...byId(reply.responseMap)]).values()] }
}
