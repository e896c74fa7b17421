import { defineStore } from 'pinia'
import { looseObject, string } from 'valibot'
import { shallowRef } from 'vue'
import { listOf, parsePartialReply } from '../../base/parse-reply'
import type { VoteKind } from '../../base/records/comfort'
import type { Ms } from '../../base/records/common'

/** A temperature vote or a timed light change by someone in the user's zone. */
export interface PastActivityEntry {
  createdAt: Ms
  firstName: string
  name: string
  type?: VoteKind
  level?: string
  duration?: number
}

/** Servers send the field names in either snake case or camel case. */
interface ServerEntry extends PastActivityEntry {
  created_at: Ms
  first_name: string
  level_name?: string
}

function toEntry(entry: ServerEntry): PastActivityEntry {
  const { type, duration, name } = entry
  const level = entry.level_name || entry.level
  return {
    createdAt: entry.created_at ?? entry.createdAt,
    firstName: entry.first_name ?? entry.firstName,
    name,
    ...(type ? { type } : {}),
    ...(level ? { level, duration } : {}),
  }
}

/** Recent temperature and light requests in the user's zone. */
export const usePastActivity = defineStore('pastActivity', () => {
  const list = shallowRef<readonly PastActivityEntry[]>([])
  /** Accepts an array, a single record or undefined. */
  const replace = (entries: unknown) => {
    list.value = parsePartialReply<ServerEntry[]>(listOf(looseObject({ name: string() })), [entries].flat()).map(
      toEntry,
    )
  }
  return { list, replace }
})
