/*
 * Simulates banks of lockers where a user selects a bank, reserves a door, opens it and gives it
 * back. `createLockers` holds one entry per user; `change` checks the action against that entry,
 * updates it where needed and replies with a fresh `read`. RESERVE also works without a previous
 * SELECT_BANK, but UNLOCK, RELEASE and STATUS need a reserved locker. Whether a door is open is
 * not stored; it follows from the time of the last unlock.
 */
import type { CardContents, HomeCard } from '../../src/base/records/cards'
import type { Id, Ms } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import type { CardSource, Viewer } from './card'

/** `openTime` is the number of seconds until a door locks automatically, or "disabled" if it must be shut. */
const BANKS = [
  { bankId: 'lb-1', name: 'Lobby', openTime: '15' },
  { bankId: 'lb-2', name: 'Floor 3', openTime: 'disabled' },
  { bankId: 'lb-3', name: 'Fahrradabstellraum im Erdgeschoss', openTime: '15' },
]
/**
 * A null `firstDoor` marks a group without a free locker, and a booking in it is rejected with
 * 400.
 */
const GROUPS = [
  { groupId: 'lg-small', name: 'Small', firstDoor: 101 },
  { groupId: 'lg-tall', name: 'Tall, for coats', firstDoor: 201 },
  { groupId: 'lg-large', name: 'Large', firstDoor: null },
]
/**
 * Locker groups in which every booking fails with `fault`. The fault is not stored, so a refetch of the card is clean.
 */
const FAULTY_GROUPS = [
  { groupId: 'lg-taken', name: 'Parcels (all taken)', fault: { responseStatusMessage: 'NO_LOCKER_AVAILABLE' } },
  {
    groupId: 'lg-limit',
    name: 'Shared (limit reached)',
    fault: { responseStatusMessage: 'MAXIMUM_ALLOCATIONS_REACHED' },
  },
  { groupId: 'lg-blocked', name: 'Staff (blocked)', fault: { responseStatusCode: '403' } },
  { groupId: 'lg-offline', name: 'Charging (offline)', fault: { responseStatusMessage: 'LBC_OFFLINE' } },
  { groupId: 'lg-down', name: 'Bike gear (service down)', fault: { responseStatusCode: '503' } },
]
/** Seconds after which somebody shuts a door that does not lock automatically. */
const SHUT_AFTER = 15
/**
 * The numbers that a request sends as `action`. Any other number ends in a 400 reply.
 */
const Action = { STATUS: 0, UNLOCK: 1, RELEASE: 3, RESERVE: 4, SELECT_BANK: 5 }

/**
 * A `bankId` without a `locker` means that a bank is selected but nothing is reserved. `opened` is
 * missing until the first unlock.
 */
interface Own {
  bankId?: Id
  locker?: { groupId: Id; door: number; opened?: Ms }
}
/** The selected bank and reserved locker, by user name. */
const createLockers = () => new Map<string, Own>()

/**
 * The content grows with the user's progress: first the banks alone, then the selected bank with
 * its groups, then the reserved locker. The group lookup at the end relies on `reserve` storing
 * only ids from `GROUPS`.
 */
function contentFor({ world, user }: Viewer): CardContents['LOCKERS'] {
  const { bankId, locker } = world.of(createLockers).get(user.name) ?? {}
  const lockerBanks = BANKS.map(({ bankId, name }) => ({ bankId, name }))
  const bank = BANKS.find(bank => bank.bankId === bankId)
  if (!bank) return { lockerBanks }
  const lockerGroups = [...GROUPS, ...FAULTY_GROUPS].map(({ groupId, name }) => ({ groupId, name }))
  const selectedBank = { name: bank.name, lockerGroups }
  if (!locker) return { lockerBanks, selectedBank }
  const { groupId, door, opened } = locker
  // `Number('disabled')` is NaN, so `||` falls back to `SHUT_AFTER`. A door opened at 1000 ms with
  // an `openTime` of 15 closes at 16000 ms.
  const closes = (opened ?? 0) + (Number(bank.openTime) || SHUT_AFTER) * 1000
  return {
    lockerBanks,
    selectedBank,
    reservedLockerGroup: { name: GROUPS.find(group => group.groupId === groupId)!.name },
    reservedLocker: {
      lockerId: `lk-${bank.bankId.slice(3)}-${door}`,
      lockerBankId: bank.bankId,
      fullDoorNumber: String(door),
      status: opened !== undefined && world.clock.now() < closes ? 'LOCKER_UNLOCKED' : 'LOCKER_LOCKED',
      openTime: bank.openTime,
      selfReleaseAllowed: true,
    },
  }
}

const read = (viewer: Viewer): HomeCard => ({
  id: 'card-lockers',
  name: 'Lockers',
  order: 5,
  kind: 'LOCKERS',
  refresh_time: 30,
  responseStatusCode: '',
  responseStatusMessage: '',
  content: contentFor(viewer),
})

/**
 * Picks the lowest free door, counting up from the group's first one. Doors are counted per bank:
 * if 101 is taken in this bank the result is 102, while another bank can still give out its own
 * 101. Users who have only selected a bank add undefined to `taken`, which matches no door. The
 * result is not stored here; the caller does that.
 */
function reserve({ world }: Viewer, bankId: Id, groupId: unknown): Own {
  const group = GROUPS.find(group => group.groupId === groupId)
  if (!group?.firstDoor) throwHttpError(400, 'no free locker in this group')
  const taken = [...world.of(createLockers).values()].filter(own => own.bankId === bankId).map(own => own.locker?.door)
  let door = group.firstDoor
  while (taken.includes(door)) door++
  return { bankId, locker: { groupId: group.groupId, door } }
}

function change(viewer: Viewer, body: Record<string, unknown>): HomeCard {
  const { action, lockerBankId, lockerGroupId, lockerId } = fieldsOf(body.lockers_card_input)
  const { world, user } = viewer
  const lockers = world.of(createLockers)
  const own = lockers.get(user.name) ?? {}
  const bank = BANKS.find(({ bankId }) => bankId === lockerBankId) ?? throwHttpError(400, 'no such bank')
  if (action === Action.SELECT_BANK || action === Action.RESERVE) {
    if (own.locker) throwHttpError(400, 'there is a locker already')
    const faulty = FAULTY_GROUPS.find(({ groupId }) => groupId === lockerGroupId)
    // The fault is laid over the unchanged card. This has to happen before `reserve`, which does
    // not look in `FAULTY_GROUPS` and would answer with a 400.
    if (faulty) return { ...read(viewer), ...faulty.fault }
    const { bankId } = bank
    lockers.set(user.name, action === Action.RESERVE ? reserve(viewer, bankId, lockerGroupId) : { bankId })
    return read(viewer)
  }
  // The remaining actions need the locker that the user holds. Its id is not stored, so the
  // request is compared with the id that `contentFor` builds, such as "lk-1-102".
  if (!own.locker || contentFor(viewer).reservedLocker?.lockerId !== lockerId) throwHttpError(400, 'no such locker')
  // `own` is the very object held in the map, so no `set` is needed. A second unlock restarts the
  // open period.
  if (action === Action.UNLOCK) own.locker.opened = world.clock.now()
  else if (action === Action.RELEASE) lockers.delete(user.name)
  else if (action !== Action.STATUS) throwHttpError(400, 'no such action')
  return read(viewer)
}

export const lockers: CardSource = { id: 'card-lockers', read, change }
