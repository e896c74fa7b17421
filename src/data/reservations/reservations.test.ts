/*
 * Drives the booking and check-in code through a fake stream, so the tests see both the requests
 * sent and the effect of the replies. Each test starts with a fresh Pinia, a connected stream and
 * a clock fixed at NOON. A subscription or action must run before its reply is given, because the
 * reply is addressed to the message found in `stream.messages()`. Results are then read from the
 * stores, from emitted events or from the promises that the channels returned.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../base/events'
import { fakeStream } from '../stream/fake-stream'
import { websocketService } from '../stream/websocket-service'
import { useTime } from '../time-store'
import { useUserInfo } from '../user/user-info-store'
import { checkInsChannel, deskChannel, deskReservationsChannel, roomChannel } from './channels'
import { followCheckIns } from './check-in-prompts'
import { useUserCheckInSubscription } from './user-check-in-store'
import { reservationForDesk } from './user-reservations'
import { useUserReservationsSubscription } from './user-reservations-store'

const NOON = Date.parse('2026-12-21T12:00:00Z')
const MINUTE = 60_000
let stream: ReturnType<typeof fakeStream>

// The clock is faked first, so that whatever reads the time during the setup already gets NOON.
beforeEach(async () => {
  vi.useFakeTimers({ now: NOON })
  setActivePinia(createPinia())
  stream = fakeStream()
  await stream.connect()
})
afterEach(() => {
  websocketService.reset()
  vi.useRealTimers()
})

// Both ends of a booking count as active, and the first match in the server's order wins. At NOON
// "ending" stops at exactly that moment and still counts, so it is found before "running" when no
// desk is given. "later" starts a minute after NOON, so asking for its desk finds nothing.
test('reservationForDesk finds the user’s own booking that is active now, for a given desk or for any desk', () => {
  expect(reservationForDesk()).toBeUndefined()
  useUserReservationsSubscription().subscribe()
  useUserInfo().email = 'ada@birch.test'
  const desk = (id: string, start: number, end: number, organizer = 'ada@birch.test') => ({
    id,
    organizer,
    start: NOON + start,
    end: NOON + end,
    desk: { id: `d-${id}` },
  })
  // The entry "broken" lacks its times and its desk. It must not keep the valid entries around it
  // from being read.
  stream.respond(stream.messages()[0]!, {
    desk: [
      desk('later', MINUTE, 9 * MINUTE),
      { id: 'broken' },
      desk('for-a-coworker', -MINUTE, MINUTE, 'bo@birch.test'),
      desk('ending', -MINUTE, 0),
      desk('running', -MINUTE, MINUTE),
    ],
  })
  const running = (deskId?: string) => reservationForDesk(deskId ? { id: deskId } : undefined)?.id
  expect([running(), running('d-running'), running('d-later')]).toEqual(['ending', 'running', undefined])
  vi.setSystemTime(NOON + MINUTE)
  // The lookup takes the time from the store, not from the clock, so moving the clock alone would
  // change nothing. One minute on, "later" has just started and "running" is just ending; "later"
  // wins because it is listed first.
  useTime().updateTime()
  expect(running()).toBe('later')
})

const shown = { checkInId: 'c1', reservationId: 'r1', organizer: 'ada@birch.test', isModalShown: true }
const due = { ...shown, checkInId: 'c2', isModalShown: false }
const others = { ...due, checkInId: 'c3', organizer: 'bo@birch.test' }

// A close event is expected unless the due check-in is the first in the list. With [shown, due]
// the prompt is closed and then opened for c2, while [due, shown] opens c2 without closing.
test.each([
  ['no check-ins', {}, ['close']],
  ['already prompted, or booked by another user', { desk: [shown, others] }, ['close']],
  ['a later check-in is due', { desk: [shown, due] }, ['close', 'c2']],
  ['the first check-in is due', { desk: [due, shown] }, ['c2']],
  ['a booking was auto-cancelled', { entry: { visname: '3.17' } }, ['close', '3.17']],
])('opens and closes the check-in dialogs: %s', async (_what, reply, expected) => {
  const received: unknown[] = []
  const unsubscribers = [
    on('closeDeskCheckInModal', () => received.push('close')),
    on('openDeskCheckInModal', ({ checkInId }) => received.push(checkInId)),
    on('openDeskAutoCancelModal', ({ visname }) => received.push(visname)),
  ]
  useUserInfo().email = 'ada@birch.test'
  followCheckIns()
  useUserCheckInSubscription().subscribe()
  stream.respond(stream.messages()[0]!, reply)
  // Vue runs watcher callbacks in a later flush, so nothing has been received until this tick has
  // passed.
  await nextTick()
  // Listeners are removed before the assertion, so that a failing case does not leave them to the
  // next one.
  for (const unsubscribe of unsubscribers) unsubscribe()
  expect(received).toEqual(expected)
})

test('desk requests use whole seconds and null delegate fields, and reserve returns the bookings', async () => {
  const own = { organizedFor: null, organizer: null, organizerName: null }
  const names = { organized_for: null, organizer: null, organizer_name: null }
  const times = { start: 10_900, end: 20_000 }
  // 10,900 ms is not a whole second; it must be sent as 10, rounded down.
  const booked = deskReservationsChannel.reserve('d1', [times], own)
  // The requests from here on get no reply in this test. The empty handlers keep a later rejection
  // from being reported as unhandled.
  void deskReservationsChannel.update('d1', 'r1', times, own).catch(() => {})
  void deskReservationsChannel.cancel('d1', ['r1']).catch(() => {})
  void deskReservationsChannel.cancel('d1', ['r1'], own).catch(() => {})
  void deskChannel.reserve({ start: 10, end: 20, desk: { id: 'd1' } }).catch(() => {})
  const [message, ...others] = stream.messages()
  const item = { startDate: 10, endDate: 20, ...names }
  expect(message!.requestMap).toEqual({ desk_id: 'd1', book: [item] })
  expect(others.map(({ requestMap }) => requestMap)).toEqual([
    { deskId: 'd1', reservationId: 'r1', ...item },
    { deskId: 'd1', multipleReservationIds: ['r1'] },
    { deskId: 'd1', multipleReservationIds: ['r1'], ...own },
    { desk_id: 'd1', start_date: 10, end_date: 20 },
  ])
  // Requests go out in whole seconds, but the bookings in the reply are handed back unchanged,
  // here with times of 10,000 and 20,000.
  stream.respond(message!, { reservations: [{ start: 10_000, end: 20_000 }] }, 'RESERVED')
  expect(await booked).toEqual([{ start: 10_000, end: 20_000 }])
})

test("checkIn resolves true only for CONFIRMED, and a failed action rejects with the server's message", async () => {
  const results = [checkInsChannel.checkIn('c1'), checkInsChannel.checkIn('c2'), roomChannel.cancelReservation('r1')]
  const [first, second, cancel] = stream.messages()
  stream.respond(first!, {}, 'CONFIRMED')
  stream.respond(second!, {}, 'TOO_LATE')
  stream.respond(cancel!, { errorMessage: 'This booking no longer exists.' }, 'CANCEL_FAIL')
  expect(await Promise.all(results.slice(0, 2))).toEqual([true, false])
  await expect(results[2]).rejects.toMatchObject({ responseMap: { errorMessage: 'This booking no longer exists.' } })
})
