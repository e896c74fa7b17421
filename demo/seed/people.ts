import type { Id } from '../../src/base/records/common'
import { accounts, emailOf, whoamiOf } from './accounts'
import { sites } from './buildings'
import { zones } from './locations'

/** A person's seed data. Changes made at runtime are stored in `demo/people`. */
export interface Person {
  id: Id
  firstName: string
  lastName: string
  email: string
  organization: Id
  /** The person's usual building and floor. Unset for accounts that have no location yet. */
  buildingId?: Id
  floorId?: Id
  workspaceShared: boolean
  ehsResponder: boolean
  firstAidAssistant: boolean
  /** Days in the office: 0 is Monday. */
  weeklyPreference: readonly number[]
  ownDeskId?: Id
}

const FIRST =
  'Ana Ben Cem Dana Emil Fee Gil Hana Ivo Jana Kai Lea Max Nora Ole Pia Quin Rosa Sam Tara Udo Vera Wim Yara'.split(' ')
const LAST =
  'Abt Berg Cole Dorn Ebel Fink Graf Horn Iller Jung Kern Lang Moll Nagel Ost Pohl Rand Sauer Thal Wolf Uhl Voss Weber Yost Zorn Quast Dreher Eich'.split(
    ' ',
  )
const OFFICE_DAYS = [
  [0, 1, 2],
  [1, 2, 3],
  [0, 2, 4],
  [0, 1, 2, 3, 4],
  [1, 3],
]

/** The number of generated staff per floor, by building short name. */
const PER_FLOOR: Record<string, number> = { hq: 60, works: 20, bay: 20, tower: 60 }
/** The buildings whose staff is not part of Birch's main organization. */
const ORGANIZATIONS: Record<string, Id> = { bay: 'org-harbor', tower: 'org-tower' }

const seats = sites.flatMap(({ record }) =>
  Object.keys(record.floors).flatMap(floorId =>
    Array.from({ length: PER_FLOOR[record.shortname] ?? 0 }, (_, k) => ({ record, floorId, k })),
  ),
)

/** Generated coworkers, who cannot sign in. */
const staff = seats.map(({ record, floorId, k }, n): Person => {
  const key = `${record.shortname}-${floorId.slice(1 + record.shortname.length)}`
  const firstName = FIRST[n % FIRST.length]!
  const lastName = LAST[Math.floor(n / FIRST.length)]!
  return {
    id: `u-${key}-${k + 1}`,
    firstName,
    lastName,
    email: `${firstName}.${lastName}@birch.test`.toLowerCase(),
    organization: ORGANIZATIONS[record.shortname] ?? 'org-birch',
    buildingId: record.id,
    floorId,
    workspaceShared: k % 6 !== 5,
    ehsResponder: k % 20 === 1,
    firstAidAssistant: k % 20 === 2,
    weeklyPreference: OFFICE_DAYS[k % OFFICE_DAYS.length]!,
    ...(record.shortname === 'hq' && k < 6 ? { ownDeskId: `d-${key}-${241 + k}` } : {}),
  }
})

const users = accounts.map((account): Person => {
  const { encrypted_user_id: id, first_name, last_name, organization_id, workspace_shared } = whoamiOf(account)
  const placed = zones.get(account.zoneId ?? '')
  const ownDesk = account.favorites?.find(({ itemType, myDesk }) => itemType === 'desk' && myDesk)
  return {
    id,
    firstName: first_name,
    lastName: last_name,
    email: emailOf(account),
    organization: organization_id,
    ...(placed ? { buildingId: placed.building.id, floorId: placed.floor.id } : {}),
    workspaceShared: workspace_shared,
    ehsResponder: false,
    firstAidAssistant: false,
    weeklyPreference: [0, 2],
    ...(ownDesk ? { ownDeskId: ownDesk.itemId } : {}),
  }
})

/** All people: the demo accounts first, then the generated staff. */
export const people: readonly Person[] = [...users, ...staff]

export const personById: ReadonlyMap<Id, Person> = new Map(people.map(person => [person.id, person]))

const staffByFloor = new Map<Id, Person[]>()
for (const person of staff) staffByFloor.set(person.floorId!, [...(staffByFloor.get(person.floorId!) ?? []), person])

/** The generated staff of a floor, without the demo accounts. The order is stable, so the index identifies a person. */
export const staffOf = (floorId: Id): readonly Person[] => staffByFloor.get(floorId) ?? []
