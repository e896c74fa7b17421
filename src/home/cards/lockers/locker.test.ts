/*
 * Checks how a locker card's reply is interpreted: which problem it shows, whether the service
 * declined, whether a door counts as unlocked, and whether an action took effect. The cases are
 * plain card fragments cast to the full types, so each names only the fields that its rule reads.
 * The small fixtures below stand for a user without a locker, one with a locker, and one with a
 * locker in a chosen group.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { autoLockSeconds, countsAsUnlocked, findProblem, isCarriedOut, isDeclined, type ReservedLocker } from './locker'

const banks = { lockerBanks: [{ bankId: 1, name: 'Lobby' }], reservedLocker: null }
const booked = { lockerBanks: null, reservedLocker: { lockerId: 7, lockerBankId: 1 } }
/**
 * The selected bank lists group 3 as "Small", so any other `name` makes the booked group differ
 * from the requested one.
 */
const inGroup = (name: string, lockerBankId = 1) => ({
  selectedBank: { name: 'Lobby', lockerGroups: [{ groupId: 3, name: 'Small' }] },
  reservedLockerGroup: { name },
  reservedLocker: { lockerId: 7, lockerBankId },
})

// A reply can be declined without a problem to display: code 403 blocks the card only if no banks
// are listed, and an unlisted message leaves the card usable.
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

// "disabled" turns auto-lock off, so the door stays unlocked with 0 s left. "soon" keeps auto-lock
// on but gives no duration, so it counts as locked.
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

// Undefined means that the card proves nothing either way, such as a booking in another group or
// bank, or a release answered with 503.
test.each<[Parameters<typeof isCarriedOut>[0], object, boolean | undefined]>([
  ['RESERVE', { content: inGroup('Small') }, true],
  ['RESERVE', { content: inGroup('Large') }, undefined],
  ['RESERVE', { content: inGroup('Small', 2) }, undefined],
  ['RESERVE', { content: booked }, undefined],
  ['RESERVE', { content: banks }, false],
  ['RELEASE', { content: banks }, true],
  ['RELEASE', { content: booked }, false],
  ['RELEASE', { content: null, responseStatusCode: '503' }, undefined],
  ['UNLOCK', { content: { reservedLocker: { ...booked.reservedLocker, status: 'LOCKER_UNLOCKED' } } }, true],
  ['UNLOCK', { content: booked }, false],
  ['SELECT_BANK', { content: { ...banks, selectedBank: { name: 'Lobby' } } }, true],
  ['SELECT_BANK', { content: { ...banks, selectedBank: { name: 'Floor 3' } } }, undefined],
])('after %s, the card %j shows that it was carried out: %s', (action, card, expected) => {
  // The requested ids are strings while the cards hold numbers, so these cases also rely on ids
  // matching across both types.
  expect(isCarriedOut(action, { lockerBankId: '1', lockerGroupId: '3', lockerId: '7' }, card as HomeCard)).toBe(
    expected,
  )
})
