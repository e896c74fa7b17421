import { defineStore } from 'pinia'
import { looseObject, string } from 'valibot'
import { shallowRef } from 'vue'
import { listOf, parseReply } from '../../base/parse-reply'
import type { VoteKind } from '../../base/records/comfort'
import type { Ms } from '../../base/records/common'

/** Somebody in the user's zone asked for warmer or cooler air, or set the lights for some minutes. */
export interface PastActivityEntry {
  createdAt: Ms
  firstName: string
  name: string
  type?: VoteKind
  level?: string
  duration?: number
}

/** Servers write their names in one way or the other. */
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

/** What was asked for lately where the user sits. */
export const usePastActivity = defineStore('pastActivity', () => {
  const list = shallowRef<readonly PastActivityEntry[]>([])
  /** A list, a single record or nothing. */
  const replace = (entries: unknown) => {
    list.value = parseReply<ServerEntry[]>(listOf(looseObject({ name: string() })), [entries].flat()).map(toEntry)
  }
  return { list, replace }
})
