/** How far a store has got with what the server knows. */
export const RequestStatus = {
  UNINITIALIZED: 'uninitialized',
  PENDING: 'pending',
  RESPONDED: 'responded',
  DEACTIVATED: 'deactivated',
} as const
export type RequestStatus = (typeof RequestStatus)[keyof typeof RequestStatus]
