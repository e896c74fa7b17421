/**
 * How far a store has got with what the server knows. A failure leads back to "uninitialized"; a store whose screen
 * has to tell the two apart keeps a flag for it.
 */
export const RequestStatus = {
  UNINITIALIZED: 'uninitialized',
  PENDING: 'pending',
  RESPONDED: 'responded',
  DEACTIVATED: 'deactivated',
} as const
export type RequestStatus = (typeof RequestStatus)[keyof typeof RequestStatus]
