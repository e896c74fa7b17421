/*
 * Tests desk and room bookings, check-ins and occupancy over real sockets to a demo server with a
 * frozen clock. Ada usually acts while Bo has subscribed, so the tests see both the direct reply
 * and the push that another user gets. Pushes arrive separately from replies, which is why they
 * are polled for, whereas replies are simply awaited. Time passes where a test calls
 * `control.advance`.
 */
import { beforeEach, expect, test } from 'vitest'
import type {
  BookItem,
  DeskDetails,
  DeskReservation,
  RoomDetails,
  RoomReservation,
} from '../../src/base/records/bookings'
import type { DeskCheckIn } from '../../src/base/records/stream'
import { openSocket } from '../stream/test-socket'
import { openDemo } from '../test-client'

const { url, control, freezeAt } = await openDemo()
beforeEach(() => {
  // A Monday morning in Berlin, five past nine.
  freezeAt('2026-12-21T08:05:00Z')
  // With a delay, the polls below could time out before the push arrives.
  control.pushDelay(0)
})

const socketOf = (user: string) => openSocket(url, control.session(user))
type Socket = Awaited<ReturnType<typeof socketOf>>

/** The ISO timestamp of a Berlin time on a day of December 2026. Days above 31 run into January. */
const at = (day: number, time: string) =>
  new Date(Date.parse(`2026-12-01T${time}:00+01:00`) + (day - 1) * 86_400_000).toISOString()
/**
 * Desk requests take seconds, whereas events and reservations come back in milliseconds.
 * Comparisons with replies therefore use `Date.parse` directly.
 */
const sec = (iso: string) => Date.parse(iso) / 1000
/**
 * One time range of a desk request, by default 08:00 to 18:00. `forId` books for a coworker;
 * `null` books for the user who sends the request.
 */
const item = (day: number, from = '08:00', to = '18:00', forId: string | null = null): BookItem => ({
  startDate: sec(at(day, from)),
  endDate: sec(at(day, to)),
  organized_for: forId,
  organizer: null,
  organizer_name: null,
})
/**
 * Room requests take ISO timestamps, unlike desk requests. The empty title makes the server fill
 * in a default one.
 */
const meeting = (day: number, from: string, to: string, room: number) => ({
  locationId: `zr-hq-3-${room}`,
  startDate: at(day, from),
  endDate: at(day, to),
  title: '',
  meetingLink: null,
  attendees: [],
  isOnline: false,
})
/**
 * Reads the reservations without `subscribe`, so it can be called in the middle of a test just to
 * look at the current state.
 */
const own = async (socket: Socket) =>
  (await socket.request('user_reservations', 'retrieve')).responseMap as {
    desk: DeskReservation[]
    room: RoomReservation[]
  }
const desksOf = (reply: Awaited<ReturnType<Socket['request']>>) => reply.responseMap.entries as DeskDetails[]

const free = 'd-hq-3-245'
// Each row is a request that must fail as a whole. In the second row, Ada could book the 23rd but
// already has a desk on the 22nd, so neither day may be saved. Day 26 is a Saturday, and day 36 is
// 5 January.
test.each<[string, 'desk' | 'room', string, object, string]>([
  ['a desk that is already booked', 'desk', 'reserve', { desk_id: 'd-hq-3-246', book: [item(23)] }, 'OVERLAP'],
  ['a person with another desk', 'desk', 'reserve', { desk_id: free, book: [item(23), item(22)] }, 'OVERLAP'],
  [
    'a coworker with another desk',
    'desk',
    'reserve',
    { desk_id: free, book: [item(23, '08:00', '18:00', 'u-hq-3-3')] },
    'OVERLAP',
  ],
  ['a desk booking in the past', 'desk', 'reserve', { desk_id: free, book: [item(18)] }, 'OUT_OF_RANGE'],
  [
    'a desk booking past closing time',
    'desk',
    'reserve',
    { desk_id: 'd-works-1-2', book: [item(22, '19:00', '21:00')] },
    'OUT_OF_RANGE',
  ],
  [
    'a desk booking on a Saturday',
    'desk',
    'reserve',
    { desk_id: 'd-bay-2-2', book: [item(26, '18:00', '20:00')] },
    'OUT_OF_RANGE',
  ],
  ['a desk booking too far ahead', 'desk', 'reserve', { desk_id: free, book: [item(36)] }, 'OUT_OF_RANGE'],
  ['an end before the start', 'desk', 'reserve', { desk_id: free, book: [item(23, '10:00', '09:00')] }, 'OUT_OF_RANGE'],
  ['the same hours twice', 'desk', 'reserve', { desk_id: free, book: [item(23), item(23)] }, 'OUT_OF_RANGE'],
  ['an empty list of time ranges', 'desk', 'reserve', { desk_id: free, book: [] }, 'OUT_OF_RANGE'],
  ['a request without times', 'desk', 'reserve', { desk_id: free }, 'OUT_OF_RANGE'],
  ['a non-bookable desk', 'desk', 'reserve', { desk_id: 'd-hq-3-250', book: [item(23)] }, 'OUT_OF_RANGE'],
  ['an unknown desk', 'desk', 'reserve', { desk_id: 'd-0', book: [item(23)] }, 'NOT_FOUND'],
  ['an unknown booking', 'desk', 'update', { reservationId: 'r-0', ...item(23) }, 'NOT_FOUND'],
  ['somebody else’s booking', 'desk', 'cancel', { multipleReservationIds: ['r-ada-1', 'r-bo-1'] }, 'NOT_ALLOWED'],
  ['a coworker’s generated booking', 'desk', 'cancel', { multipleReservationIds: ['r-hq-3-23-20808'] }, 'NOT_ALLOWED'],
  ['a taken room', 'room', 'reserve', meeting(21, '11:15', '11:45', 1), 'ROOM_TAKEN'],
  [
    'a room booking after hours',
    'room',
    'reserve',
    { ...meeting(23, '19:00', '20:00', 2), locationId: 'zr-works-1-2' },
    'OUT_OF_RANGE',
  ],
  ['a room booking over the maximum duration', 'room', 'reserve', meeting(21, '12:30', '14:00', 12), 'OUT_OF_RANGE'],
  ['a room booking beyond the lead time', 'room', 'reserve', meeting(23, '12:00', '13:00', 10), 'OUT_OF_RANGE'],
  ['a non-bookable room', 'room', 'reserve', meeting(21, '12:00', '13:00', 14), 'OUT_OF_RANGE'],
])('rejects %s and leaves the reservations unchanged', async (_what, dataType, actionStr, request, errorType) => {
  // Gives the first row its conflict: the request for 08:00 to 18:00 overlaps this hour on the
  // same desk.
  control.book('bo', 'd-hq-3-246', at(23, '12:00'), at(23, '13:00'))
  const ada = await socketOf('ada')
  const before = await own(ada)
  const reply = await ada.request(dataType, actionStr, request)
  // The reply repeats the action in capitals with a suffix, for example `RESERVE_FAIL`.
  expect(reply).toMatchObject({ actionStr: `${actionStr.toUpperCase()}_FAIL`, responseMap: { errorType } })
  // Catches a request that is refused only after part of it has been saved, such as the first of
  // two days.
  expect(await own(ada)).toEqual(before)
  expect(control.unexpected()).toEqual([])
})

test('an overlap error names the desk of the conflicting booking', async () => {
  const ada = await socketOf('ada')
  // The requested desk is free. The conflict is Ada's own booking of 3.247 on that day, so the
  // error has to name 3.247 and not the desk in the request.
  const reply = await ada.request('desk', 'reserve', { desk_id: free, book: [item(22)] })
  expect(reply.responseMap).toMatchObject({
    errorMessage: 'Desk Booking is not completed!',
    errorParams: { building: 'Birch House', floor: '3', desk: '3.247' },
  })
})

test('pushes to subscribers when a desk is booked, changed and cancelled', async () => {
  const [ada, bo] = [await socketOf('ada'), await socketOf('bo')]
  // Covers exactly the 23rd, from midnight to midnight. Bookings on other days must not show up in
  // pushes for this subscription.
  const day = { floorId: 'fhq3', start_date: sec(at(23, '00:00')), end_date: sec(at(24, '00:00')), subscribe: true }
  const shown = desksOf(await bo.request('desk', 'retrieve', day))
  // The baseline for the whole floor. Both numbers follow from the seed data and change with it.
  expect([shown.length, shown.flatMap(({ events }) => events).length]).toEqual([250, 48])
  await ada.request('user_reservations', 'retrieve', { subscribe: true })

  // The 24th is sent first on purpose of order: the reply below must list the 23rd first, sorted
  // by start.
  const made = await ada.request('desk', 'reserve', { desk_id: free, book: [item(24), item(23)] })
  const [start, end] = [Date.parse(at(23, '08:00')), Date.parse(at(23, '18:00'))]
  expect(made.responseMap).toEqual({ reservations: [{ start, end }, expect.anything()] })
  // The push is made for Bo, so Ada's booking is not marked as the current user's.
  const booked = { start, end, bookedBy: 'Ada Moss', reservedByCurrentUser: false }
  // `toMatchObject` also compares the length of arrays. The push must therefore contain just this
  // desk with one event, without the booking of the 24th.
  await expect
    .poll(() => bo.pushes.at(-1))
    .toMatchObject({ actionStr: 'PATCH', responseMap: { entries: [{ id: free, events: [booked] }] } })

  // The reply to `reserve` has only times, so the id has to be looked up. The start tells the 23rd
  // from the 24th.
  const id = (await own(ada)).desk.find(reservation => reservation.start === start)!.id
  const change = { deskId: free, reservationId: id, ...item(23, '09:00', '12:00') }
  expect((await ada.request('desk', 'update', change)).actionStr).toBe('UPDATED')
  await expect.poll(() => desksOf(bo.pushes.at(-1)!)[0]!.events[0]!.end).toBe(Date.parse(at(23, '12:00')))
  await ada.request('desk', 'cancel', { deskId: free, multipleReservationIds: [id] })
  // A cancelled booking is pushed as its desk with an empty list of events, which lets the
  // subscriber clear what it shows.
  await expect.poll(() => desksOf(bo.pushes.at(-1)!)[0]!.events).toEqual([])
  // One push for each of the three requests: booking two days at once counts as one change.
  expect(ada.pushes.map(({ actionStr }) => actionStr)).toEqual(['CHANGED', 'CHANGED', 'CHANGED'])
  expect(control.unexpected()).toEqual([])
})

test('pushes to subscribers when a room is booked, rescheduled and cancelled', async () => {
  const [ada, bo] = [await socketOf('ada'), await socketOf('bo')]
  await bo.request('room', 'retrieve', { floorId: 'fhq3', subscribe: true })
  // Keeps only Ada's events, since the room may have others. Before the first push this gives
  // `undefined`, and the poll tries again.
  const seen = () =>
    (bo.pushes.at(-1)?.responseMap.entries as RoomDetails[] | undefined)?.[0]?.events.filter(
      ({ userId }) => userId === 'u-ada',
    )

  await ada.request('room', 'reserve', meeting(21, '12:30', '13:00', 12))
  // The default title for a booking that was sent with an empty one.
  const title = "Ada Moss's Reservation via Auralo"
  await expect.poll(seen).toMatchObject([{ title, start: Date.parse(at(21, '12:30')), reservedByCurrentUser: false }])
  const { id: reservationId } = (await own(ada)).room.find(({ room }) => room.id === 'zr-hq-3-12')!
  // The new time, 12:45 to 13:15, overlaps the old one, 12:30 to 13:00. The update must not treat
  // the booking as a conflict with itself.
  await ada.request('room', 'update', { ...meeting(21, '12:45', '13:15', 12), title: 'Talk', reservationId })
  await expect.poll(seen).toMatchObject([{ title: 'Talk', start: Date.parse(at(21, '12:45')) }])
  await ada.request('room', 'cancel', { reservationId })
  await expect.poll(seen).toEqual([])
})

test('keeps a desk booking after check-in, and releases it without one', async () => {
  const [ada, bo] = [await socketOf('ada'), await socketOf('bo')]
  const checkIns = async (socket: Socket) =>
    ((await socket.request('check_ins', 'retrieve', { subscribe: true })).responseMap as { desk: DeskCheckIn[] }).desk
  const [adas, bos] = [await checkIns(ada), await checkIns(bo)]
  // Both check-ins are still open. They differ in `isModalShown`: Ada has been prompted already,
  // Bo has not.
  expect([...adas, ...bos]).toMatchObject([
    { reservationId: 'r-ada-1', status: 0, isModalShown: true },
    { reservationId: 'r-bo-1', status: 0, isModalShown: false },
  ])
  // Dismissing the prompt only marks it as shown. The status stays 0, so Bo's desk can still be
  // released.
  await bo.request('check_ins', 'no_action', { id: bos[0]!.checkInId })
  await expect.poll(() => bo.pushes.at(-1)?.responseMap).toMatchObject({ desk: [{ status: 0, isModalShown: true }] })
  expect((await ada.request('check_ins', 'confirm', { id: adas[0]!.checkInId })).actionStr).toBe('CONFIRMED')
  await expect.poll(() => ada.pushes.at(-1)?.responseMap).toMatchObject({ desk: [{ status: 1 }] })

  // Asks for a single desk, so the first entry is that desk. It counts as held while it has an
  // event.
  const isHeld = async (floorId: string, deskId: string) =>
    desksOf(await ada.request('desk', 'retrieve', { floorId, deskId }))[0]!.events.length > 0
  expect(await isHeld('fhq5', 'd-hq-5-247')).toBe(true)
  // Moves the clock from 09:05 to 09:30. A booking that started at 09:00 is released at exactly
  // this moment, 30 minutes after its start.
  control.advance(25 * 60_000)
  await expect.poll(() => bo.pushes.at(-1)?.responseMap).toEqual({ desk: [], entry: { visname: '5.247' } })
  // The name of the lost desk is sent once; a minute later the push no longer has an `entry`.
  control.advance(60_000)
  await expect.poll(() => bo.pushes.at(-1)?.responseMap).toEqual({ desk: [] })
  // Bo's desk is free again, while Ada keeps hers because she confirmed.
  expect([await isHeld('fhq5', 'd-hq-5-247'), await isHeld('fhq3', 'd-hq-3-247')]).toEqual([false, true])
})

test('pushes changed desk occupancy after a minute', async () => {
  const ada = await socketOf('ada')
  const before = desksOf(await ada.request('desk', 'retrieve', { floorId: 'fhq3', subscribe: true }))
  control.advance(60_000)
  await expect.poll(() => ada.pushes).toHaveLength(1)
  const changed = desksOf(ada.pushes[0]!)
  // The push holds just the desks that changed, not the whole floor.
  expect(changed).toHaveLength(2)
  // Matches desks by id, because positions in the push differ from those in the full list.
  for (const { id, occupancy } of changed) expect(before.find(desk => desk.id === id)!.occupancy).not.toBe(occupancy)
})
