/**
 * The loading state of a store's server data. A failure resets it to "uninitialized"; a store whose UI must distinguish
 * "failed" from "not started" keeps a separate flag.
 */
export const RequestStatus = {
  UNINITIALIZED: 'uninitialized',
  PENDING: 'pending',
  RESPONDED: 'responded',
  DEACTIVATED: 'deactivated',
} as const
export type RequestStatus = (typeof RequestStatus)[keyof typeof RequestStatus]
