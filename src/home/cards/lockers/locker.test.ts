import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { autoLockSeconds, countsAsUnlocked, findProblem, isDeclined, type ReservedLocker } from './locker'

const banks = { lockerBanks: [{ bankId: 1, name: 'Lobby' }], reservedLocker: null }
const booked = { lockerBanks: null, reservedLocker: { lockerId: 7, lockerBankId: 1 } }

test.each([
  ['503', 'LBC_OFFLINE', booked, 'lbcOffline', true],
  ['', 'NO_LOCKER_AVAILABLE', banks, 'noLockerAvailable', true],
  [null, 'MAXIMUM_ALLOCATIONS_REACHED', banks, 'maxAllocationReached', true],
  ['504', '', booked, 'lockerServiceUnavailable', true],
  ['403', '', booked, 'lockerInactive', true],
  ['403', '', banks, undefined, true],
  ['', 'UNHEARD_OF', banks, undefined, true],
  ['', '', booked, undefined, false],
  [null, null, banks, undefined, false],
  [undefined, undefined, null, 'noAccess', false],
])(
  'code %j and message %j with content %j give the problem %s (declined: %s)',
  (code, message, content, problem, declined) => {
    const card = { responseStatusCode: code, responseStatusMessage: message, content } as HomeCard
    expect([findProblem(card), isDeclined(card)]).toEqual([problem, declined])
  },
)

test.each([
  ['LOCKER_UNLOCKED', '15', 3, true, 15],
  ['LOCKER_UNLOCKED', '15', 0, false, 15],
  ['LOCKER_UNLOCKED', 'disabled', 0, true, 0],
  ['LOCKER_UNLOCKED', 'soon', 0, false, 0],
  ['LOCKER_LOCKED', '15', 3, false, 15],
])(
  '%s with openTime "%s" and %i s left: unlocked %s, locks after %i s',
  (status, openTime, left, unlocked, seconds) => {
    const locker = { status, openTime } as ReservedLocker
    expect([countsAsUnlocked(locker, left), autoLockSeconds(locker)]).toEqual([unlocked, seconds])
  },
)
