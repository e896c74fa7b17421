import { fallback, looseObject, type InferOutput } from 'valibot'
import { flag, id, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import type { Id } from '../../../base/records/common'
import { isSameId } from '../../../base/utils/id-utils'
import { optionalRecord, recordOf, text } from '../../../kit/cards/card-content'

export const LOCKER_ACTIONS = { STATUS: 0, UNLOCK: 1, RELEASE: 3, RESERVE: 4, SELECT_BANK: 5 } as const

const content = recordOf({
  lockerBanks: listOf(looseObject({ bankId: id, name: text })),
  selectedBank: optionalRecord({ name: text, lockerGroups: listOf(looseObject({ groupId: id, name: text })) }),
  reservedLockerGroup: optionalRecord({ name: text }),
  reservedLocker: optionalRecord({
    lockerId: id,
    lockerBankId: id,
    fullDoorNumber: text,
    status: text,
    /** Seconds until an unlocked door locks again, or "disabled". */
    openTime: text,
    selfReleaseAllowed: fallback(flag, false),
  }),
})
export type LockerContent = InferOutput<typeof content>
export type ReservedLocker = NonNullable<LockerContent['reservedLocker']>

export const readLockerContent = (card: HomeCard) => parseReply(content, card.content)

/** The error states in which the card shows only a message. Each value is also the key of that message's text. */
export type LockerProblem =
  | 'lbcOffline'
  | 'noLockerAvailable'
  | 'maxAllocationReached'
  | 'lockerServiceUnavailable'
  | 'lockerInactive'
  | 'noAccess'

const problemsByMessage = new Map<unknown, LockerProblem>([
  ['LBC_OFFLINE', 'lbcOffline'],
  ['NO_LOCKER_AVAILABLE', 'noLockerAvailable'],
  ['MAXIMUM_ALLOCATIONS_REACHED', 'maxAllocationReached'],
])

/** The problem that the card displays in place of the booked locker or the booking form, if there is one. */
export function findProblem(card: HomeCard): LockerProblem | undefined {
  const { lockerBanks, reservedLocker } = readLockerContent(card)
  const problem = problemsByMessage.get(card.responseStatusMessage)
  if (problem) return problem
  if (card.responseStatusCode === '503' || card.responseStatusCode === '504') return 'lockerServiceUnavailable'
  if (lockerBanks.length) return undefined
  if (card.responseStatusCode === '403') return 'lockerInactive'
  return reservedLocker ? undefined : 'noAccess'
}

/** The locker service reports its errors inside a successful response. */
export const isDeclined = (reply: HomeCard) => Boolean(reply.responseStatusCode || reply.responseStatusMessage)

export interface LockerIds {
  lockerBankId: Id
  lockerGroupId?: Id
  lockerId?: Id
}
export type LockerAction = keyof typeof LOCKER_ACTIONS

/** Whether the card shows that an action has been carried out. Undefined if it cannot show that. */
export function isCarriedOut(
  action: Exclude<LockerAction, 'STATUS'>,
  { lockerBankId, lockerGroupId, lockerId }: LockerIds,
  card: HomeCard,
) {
  if (isDeclined(card)) return undefined
  const { lockerBanks, selectedBank, reservedLocker, reservedLockerGroup } = readLockerContent(card)
  switch (action) {
    case 'RESERVE': {
      if (!reservedLocker) return false
      const group = selectedBank?.lockerGroups.find(({ groupId }) => isSameId(groupId, lockerGroupId))
      const isInGroup = group !== undefined && group.name === reservedLockerGroup?.name
      // A locker elsewhere was booked on another device.
      return (isInGroup && isSameId(reservedLocker.lockerBankId, lockerBankId)) || undefined
    }
    case 'RELEASE':
      return !isSameId(reservedLocker?.lockerId, lockerId)
    case 'UNLOCK':
      return reservedLocker?.status === 'LOCKER_UNLOCKED'
    case 'SELECT_BANK': {
      const bank = lockerBanks.find(({ bankId }) => isSameId(bankId, lockerBankId))
      return (bank !== undefined && bank.name === selectedBank?.name) || undefined
    }
  }
}

export const hasAutoLock = ({ openTime }: ReservedLocker) => openTime !== 'disabled'

/** 0 if the locker has no auto-lock or no valid duration. */
export const autoLockSeconds = ({ openTime }: ReservedLocker) => Math.max(parseInt(openTime, 10) || 0, 0)

/** With auto-lock, the server's status is trusted only while the countdown runs. */
export const countsAsUnlocked = (locker: ReservedLocker | undefined, secondsLeft: number) =>
  locker?.status === 'LOCKER_UNLOCKED' && (!hasAutoLock(locker) || secondsLeft > 0)
