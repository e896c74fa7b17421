/*
 * Simulates lift calls without a timer. `change` stores the time of a user's call, and `read`
 * compares that time with the clock to tell whether the lift is on its way or has arrived.
 * `brokenLift` reuses the same card under another id and adds an error reason.
 */
import type { HomeCard } from '../../src/base/records/cards'
import type { Id, Ms } from '../../src/base/records/common'
import { locations } from '../seed/locations'
import type { CardSource, Viewer } from './card'

/**
 * Milliseconds from a call to the arrival of the lift.
 */
const RIDE = 6000
/** Lift calls from or to this floor fail with `area_is_locked`. */
const LOCKED = 'fhq8'

/** When each person called a lift. */
const createCalls = () => new Map<string, Ms>()

/**
 * An `errorReason` outranks the stored call. Otherwise no call gives NONE, a call less than 6000
 * ms old gives PENDING, and any older one DONE. While the lift is pending, `refresh_time` drops
 * from 60 to 2.
 */
function read({ world, user }: Viewer, errorReason = ''): HomeCard {
  const called = world.of(createCalls).get(user.name)
  const hasArrived = called !== undefined && world.clock.now() >= called + RIDE
  const floors = locations.find(({ id }) => id === user.buildingId)?.floors ?? []
  return {
    id: 'card-lift',
    name: 'Lift',
    order: 6,
    kind: 'ELEVATOR',
    refresh_time: called === undefined || hasArrived ? 60 : 2,
    content: {
      buildingfloors: floors.map(({ id, name }) => ({ id, shortname: name })),
      elevatorName: hasArrived ? 'A' : '',
      callStatus: errorReason ? 'ERROR' : called === undefined ? 'NONE' : hasArrived ? 'DONE' : 'PENDING',
      errorReason,
    },
  }
}

/**
 * Existence is checked first, so the locked floor is reported as locked only in a building that
 * has it. A missing field becomes the text "undefined", which fails the same check.
 */
function problemWith(from: unknown, to: unknown, floorIds: Id[]): string {
  if (!floorIds.includes(String(from)) || !floorIds.includes(String(to))) return 'area_does_not_exist'
  return [from, to].includes(LOCKED) ? 'area_is_locked' : ''
}

export const lifts: CardSource = {
  id: 'card-lift',
  read: viewer => read(viewer),
  change(viewer, { area_source_id: from, area_destination_id: to }) {
    const { world, user } = viewer
    const calls = world.of(createCalls)
    // The earlier call is dropped before the new one is checked, so even a rejected call ends it.
    calls.delete(user.name)
    if (from === '' && to === '') return read(viewer)
    const floors = locations.find(({ id }) => id === user.buildingId)?.floors ?? []
    const problem = problemWith(
      from,
      to,
      floors.map(({ id }) => id),
    )
    // Errors are returned once and not stored; otherwise the app would show the error again on every refresh.
    if (!problem) calls.set(user.name, world.clock.now())
    return read(viewer, problem)
  },
}

const readBroken = (viewer: Viewer, errorReason?: string): HomeCard => ({
  ...read(viewer, errorReason),
  id: 'card-lift-works',
})

/** Under maintenance: every call fails. */
export const brokenLift: CardSource = {
  id: 'card-lift-works',
  read: viewer => readBroken(viewer, 'no_lifts_available'),
  change: (viewer, { area_source_id: from }) => readBroken(viewer, from === '' ? '' : 'no_lifts_available'),
}
