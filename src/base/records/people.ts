import type { Id } from './common'

export interface Preferences {
  /** Days in the office: 0 is Monday, 6 is Sunday. */
  weeklyPreference: number[]
  workspaceShared: boolean | null
  ehsResponder: boolean | null
  firstAidAssistant: boolean | null
  /** By building, then by floor. */
  selectedNeighborhood: Record<Id, Record<Id, Id[]>> | null
}

/** Response to a coworker search. Any status other than success means that nobody was found. */
export interface UserLookup {
  status: string
  result: { id: Id; firstname: string; lastname: string; email: string }[]
}

/** One of the two notification lists. */
export interface NoticeList {
  notifications_data: {
    notifications: {
      obfuscated_id: Id
      is_read: boolean
      /** "alert", "warning" or "info", in any case. */
      notification_level: string
      headline: string
      body: string
    }[]
    total_unread_notifications: number
  }
}
