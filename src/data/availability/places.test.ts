/*
 * Drives desk and room availability from end to end: bookings and sensor states arrive through a
 * fake stream, pass through the stores, and are read back through `Desk`, `Room` and the search,
 * booker and work-request helpers. The clock, the stores and the stream are set up anew for each
 * test, with the time fixed at noon in the building's zone. Data reaches a floor only in answer to
 * a subscription, so a test subscribes first and then responds to the latest message. Results are
 * read again after each change, because the views compute them on access from the current time,
 * filters and reservations.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { Booking } from '../../base/records/bookings'
import { useDesks } from '../desks-and-rooms/desks-store'
import { acquireFloorDesks, acquireFloorRooms } from '../desks-and-rooms/floor-subscriptions'
import { useMapEntities } from '../app/map-entities-store'
import { useCurrentFeatures } from '../features/current-features-store'
import { useCurrentBuilding } from '../place/current-building-store'
import { reservationForDesk } from '../reservations/user-reservations'
import { useUserReservationsSubscription } from '../reservations/user-reservations-store'
import { useSearch } from '../search/search-store'
import { fakeStream } from '../stream/fake-stream'
import { websocketService } from '../stream/websocket-service'
import { useTime } from '../time-store'
import { isReservedByMeInRange } from './availability'
import { findCurrentDeskReservation, isBookerVisible } from './bookers'
import { Desk } from './desk'
import { getDeskStatusInSearchHours } from './desk-status'
import { Room } from './room'
import { RoomDetailsService } from './room-details-service'

/**
 * The offset is Berlin's in winter, so the building's clock reads 12:00 and its hours of 08:00 to
 * 18:00 run from -4 to +6.
 */
const NOON = Date.parse('2026-12-21T12:00+01:00')
const HOUR = 3600_000
let stream: ReturnType<typeof fakeStream>

beforeEach(async () => {
  // Comes before the stores are created, so that whatever reads the time during setup already sees
  // noon.
  vi.useFakeTimers({ now: NOON })
  setActivePinia(createPinia())
  const hours = { deskReservationStart: '08:00', deskReservationEnd: '18:00', dayStart: '08:00', dayEnd: '18:00' }
  useCurrentBuilding().replace({ tz: 'Europe/Berlin', ...hours })
  stream = fakeStream()
  await stream.connect()
})
afterEach(() => {
  // Imported as a module object and not obtained from Pinia, so a new Pinia instance does not
  // replace it between tests.
  websocketService.reset()
  vi.useRealTimers()
})

/** Hours from noon. */
const booking = (start: number, end: number, reservationId = 'r1') => ({
  reservationId,
  start: NOON + start * HOUR,
  end: NOON + end * HOUR,
})
/**
 * Fills exactly the building's hours, 08:00 to 18:00, so no bookable time is left.
 */
const allDay = [booking(-4, 6)]

function showDesks(entries: object[]) {
  acquireFloorDesks('f3')
  // Acquiring the floor has just sent the newest message. Sending anything else in between would
  // make this answer the wrong request.
  stream.respond(stream.messages().at(-1)!, { entries })
}
function showRooms(entries: object[]) {
  acquireFloorRooms('f3')
  stream.respond(stream.messages().at(-1)!, { entries })
}

test('status and sort rank of desks and rooms follow from their bookings and occupancy', () => {
  // The last two columns hold the expected status and rank. A sensor that reads
  // "recently-occupied" overrides a free desk, which then ranks 4, while a free room ignores it
  // and keeps rank 2. Without a status the rank falls back to 6.
  const cases: [events: object[], occupancy: string, bookable: boolean, desk: unknown[], room: unknown[]][] = [
    [[], 'unoccupied', true, ['free', 2], ['free', 2]],
    [[], 'recently-occupied', true, ['recently-occupied', 4], ['free', 2]],
    [allDay, 'unoccupied', true, ['busy', 5], ['busy', 5]],
    [[], 'occupied', false, ['occupied', 5], ['occupied', 5]],
    [[], 'disabled', false, [undefined, 6], [undefined, 6]],
  ]
  // A place that is not bookable gets no calendar feed either, so its room has no availability and
  // shows the sensor's state alone.
  const entries = cases.map(([events, occupancy, isBookable], i) => ({
    id: `p${i}`,
    events,
    occupancy,
    isBookable,
    hasCalendarFeed: isBookable,
  }))
  showDesks(entries)
  showRooms(entries)
  // A place that is not found gives two undefined values, which fails even the row that expects an
  // undefined status with rank 6.
  const shown = (place?: Desk | Room) => [place?.getAvailabilityStatus(), place?.availabilityOrder]
  expect(entries.map(({ id }) => shown(Desk.find('f3', id)))).toEqual(cases.map(([, , , desk]) => desk))
  expect(entries.map(({ id }) => shown(Room.find('f3', id)))).toEqual(cases.map(([, , , , room]) => room))
})

test('in search results, a desk that cannot be booked has only the status of its sensor', () => {
  showDesks([
    { id: 'bookable', isBookable: true, occupancy: 'disabled', events: [] },
    { id: 'sensor', isBookable: false, occupancy: 'unoccupied', events: [] },
    { id: 'plain', isBookable: false, occupancy: 'disabled', events: [] },
  ])
  expect(Desk.onFloor('f3').map(getDeskStatusInSearchHours)).toEqual(['free', 'unoccupied', undefined])
})

test.each([
  [0, 'occupied'],
  [1, 'free'],
])('an unbooked desk with someone at it reads, in search results for %i hours from now, "%s"', (hours, expected) => {
  showDesks([{ id: 'd1', isBookable: true, occupancy: 'occupied', events: [] }])
  // With 0 the range is 12:00 to 13:00 and includes the present, so the sensor counts. With 1 it
  // starts at 13:00, and someone sitting there now says nothing about it.
  const { start, end } = booking(hours, hours + 1)
  // These filters take seconds, whereas `updateFutureFilters` in the next test takes milliseconds.
  useSearch().updateSubfilters({ startTime: start / 1000, endTime: end / 1000 })
  expect(Desk.onFloor('f3').map(getDeskStatusInSearchHours)).toEqual([expected])
})

test('desk availability covers the rest of today, or the hours that the user chose', () => {
  // Sent out of order on purpose. The booking that ends exactly at noon counts as over and is
  // dropped; the others fill 12:00 to 17:00, which leaves 17:00 to 18:00 free and makes the day
  // partly available.
  showDesks([{ id: 'd1', isBookable: true, events: [booking(4, 5, 'r2'), booking(-2, 0), booking(0, 4)] }])
  const desk = Desk.find('f3', 'd1')!
  const status = () => desk.availability.status
  expect([desk.events.map(({ reservationId }) => reservationId), status()]).toEqual([
    ['r1', 'r2'],
    'partial-availability',
  ])
  const choose = (start: number, end: number) =>
    useSearch().updateFutureFilters({
      startDate: '',
      startTime: NOON + start * HOUR,
      endTime: NOON + end * HOUR,
      coworkers: [],
    })
  // 17:00 to 18:00 only touches the end of the last booking, which is no overlap.
  choose(5, 6)
  expect(status()).toBe('free')
  // Neither booking covers 13:00 to 17:00 alone, but the first lasts until 16:00 and the second
  // continues until 17:00.
  choose(1, 5)
  expect(status()).toBe('busy')
  // Booked by the user for a coworker.
  useUserReservationsSubscription().subscribe()
  // The reservation's id equals the `reservationId` of the second event, which marks that event as
  // the user's. One own booking within the chosen hours is enough for "reserved".
  stream.respond(stream.messages().at(-1)!, { desk: [{ ...booking(4, 5), id: 'r2', desk: { id: 'd1' } }] })
  expect(status()).toBe('reserved')
  vi.setSystemTime(NOON + 5 * HOUR)
  // Setting the system time fires no timers, so the time store has to be updated by hand. At 17:00
  // all bookings and the chosen hours are over.
  useTime().updateTime()
  expect([desk.events, status()]).toEqual([[], 'unknown'])
})

test('desks and rooms report availability for a range other than the one chosen on the map', () => {
  const place = { id: 'p1', isBookable: true, hasCalendarFeed: true, events: [booking(0, 4)] }
  showDesks([place])
  showRooms([place])
  const places = [Desk.find('f3', 'p1')!, Room.find('f3', 'p1')!]
  const during = (start: number, end: number) =>
    places.map(each => each.getAvailabilityOfRangeDates(booking(start, end)).status)
  // The first range is asked for again after another one, so a result cached for the wrong range
  // would show up.
  expect([during(0, 4), during(4, 5), during(0, 4)]).toEqual([
    ['busy', 'busy'],
    ['free', 'free'],
    ['busy', 'busy'],
  ])
})

test('a room applies its duration limit and marks the user’s bookings; without a calendar it has no events', () => {
  const events = [booking(0, 1), booking(2, 3, 'r2')]
  showRooms([
    { id: 'p1', hasCalendarFeed: true, maxDurationTime: 30, events },
    { id: 'p2', events },
  ])
  useUserReservationsSubscription().subscribe()
  // The room here is `zr-1` and not `p1`, so the event can only be recognised as the user's by its
  // booking id.
  stream.respond(stream.messages().at(-1)!, {
    room: [{ ...booking(2, 3), id: 'r2', room: { id: 'zr-1' }, floor: {}, building: {} }],
  })
  const [room, other] = [Room.find('f3', 'p1')!, Room.find('f3', 'p2')!]
  expect(room.events.map(event => event.reservedByCurrentUser ?? false)).toEqual([false, true])
  // The gap from 13:00 to 14:00 would hold 45 minutes as well; only the limit of 30 rules that
  // out.
  expect([30, 45].map(minutes => room.calendar.hasBookableTime(NOON, minutes))).toEqual([true, false])
  expect([other.events, other.availability]).toEqual([[], undefined])
})

test('awaitUpdatesForFloor resolves only once the floor’s desks or rooms have loaded', async () => {
  // Both features and the room layer must be on, since a wait for rooms ends at once when rooms
  // are disabled, and the map's wait ends when its layer is.
  useCurrentFeatures().replace({ desks: { building: true }, rooms: { building: true } })
  useMapEntities().enable('room')
  const arrived: string[] = []
  void Desk.awaitUpdatesForFloor('f3').then(() => arrived.push('desks'))
  void Room.awaitUpdatesForFloor('f3').then(() => arrived.push('rooms'))
  void RoomDetailsService.awaitUpdatesForFloor('f3').then(() => arrived.push('map'))
  const settle = async () => {
    // Lets the zero-delay timer in `RoomDetailsService` run, along with pending promise callbacks.
    await vi.advanceTimersByTimeAsync(1)
    // Empties the list, so each call returns only what has arrived since the previous one.
    return arrived.splice(0)
  }
  expect(await settle()).toEqual([])
  showDesks([])
  expect(await settle()).toEqual(['desks'])
  // The layer is briefly disabled during a floor change.
  useMapEntities().disable('room')
  // Gives watchers a chance to see the disabled layer before it is enabled again. The map's wait
  // may wake up here, but must find on its second check that the rooms are still missing.
  await nextTick()
  useMapEntities().enable('room')
  expect(await settle()).toEqual([])
  showRooms([])
  expect(await settle()).toEqual(['rooms', 'map'])
})

test('an update to one desk keeps the cached objects of all other desks', () => {
  const entries = Array.from({ length: 800 }, (_, i) => ({ id: `d${i}`, isBookable: true, events: allDay }))
  showDesks(entries)
  const look = () => Desk.bookableDesks('f3').map(desk => [desk, desk.availability] as const)
  const before = look()
  // Every entry is a new object, though only `d7` differs in content. Views can therefore survive
  // only if unchanged entries are recognised by their content.
  stream.push('desk', { entries: entries.map((desk, i) => (i === 7 ? { ...desk, events: [] } : { ...desk })) })
  const after = look()
  // Compares by identity, for the desk as well as for its availability.
  const changed = after.flatMap(([desk, availability], i) =>
    desk === before[i]![0] && availability === before[i]![1] ? [] : [desk.id],
  )
  expect(changed).toEqual(['d7'])
})

test('finds a desk’s current reservation in daily and in hourly booking mode', () => {
  const events = [booking(-27, -20, 'yesterday'), booking(-4, -3, 'morning'), booking(-1, 2, 'noon')] as Booking[]
  const find = (date?: number) => findCurrentDeskReservation(events, date)?.reservationId
  // In daily mode the day decides: the booking from 08:00 to 09:00 is found at noon although it
  // has ended.
  expect([find(), find(NOON - 24 * HOUR)]).toEqual(['morning', 'yesterday'])
  useCurrentBuilding().replace({ deskReservationIncrement: 'hourly' })
  // In hourly mode the booking must contain the instant: 11:00 to 14:00 contains noon, and 08:00
  // to 09:00 contains 08:30.
  expect([find(), find(NOON - 3.5 * HOUR)]).toEqual(['noon', 'morning'])
})

test('a booker’s name is visible only for shared workspaces and the user’s own bookings', () => {
  const event = (reservedByCurrentUser: boolean, userWorkspaceShared: boolean) =>
    ({ ...booking(0, 1), reservedByCurrentUser, userWorkspaceShared }) as Booking
  const events = [event(false, false), event(true, false), event(false, true)]
  expect(events.map(isBookerVisible)).toEqual([false, true, true])
  const isMine = (start: number, end: number) => isReservedByMeInRange(events, booking(start, end))
  // Of the three events, all from 12:00 to 13:00, only the second is the user's. Ranges that
  // merely touch it at 12:00 or 13:00 do not overlap it.
  expect([isMine(0.5, 2), isMine(-1, 0), isMine(1, 2)]).toEqual([true, false, false])
})

test('work requests are enabled if the room that contains the user’s zone allows them', () => {
  showRooms([{ id: 'zr-1', workOrderEnabled: true }])
  // The zone is in "air" mode by default, so its room has to come from `otherModeZones`. In "room"
  // mode the zone's own id is the room.
  const isEnabled = (place: object) =>
    RoomDetailsService.isWorkRequestEnabled({ floorId: 'f3', zoneID: 'za-1', mode: 'air', ...place } as never)
  expect(isEnabled({ otherModeZones: { room: 'zr-1' } })).toBe(true)
  expect(isEnabled({ otherModeZones: { light: 'zl-1' } })).toBe(false)
  expect(isEnabled({ mode: 'room', zoneID: 'zr-1' })).toBe(true)
})

test('matches numeric ids with those from a URL, and keeps them numeric for requests', () => {
  useUserReservationsSubscription().subscribe()
  // Ids are numbers here but text in the event's `reservationId` and in the lookups below, and
  // both forms must match.
  stream.respond(stream.messages().at(-1)!, { desk: [{ ...booking(0, 1), id: 5, organizer: '', desk: { id: 17 } }] })
  showDesks([{ id: 17, isBookable: true, events: [booking(0, 1, '5')] }])
  expect(useDesks().find('f3', '17')?.id).toBe(17)
  expect(Desk.find('f3', '17')?.events[0]?.reservedByCurrentUser).toBe(true)
  expect(reservationForDesk({ id: '17' })?.id).toBe(5)
})
