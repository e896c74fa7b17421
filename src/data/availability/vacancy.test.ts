/*
 * Checks which message a room or desk shows for each pairing of booking status and sensor state,
 * and until when a room is reported as booked. Messages are reduced to short codes, so that one
 * table row covers all sensor states.
 */
import { expect, test } from 'vitest'
import { HOUR } from '../../base/time/time-zone'
import { texts } from './texts'
import { vacancyMessage } from './vacancy'

/**
 * In UTC, midnight falls on multiples of 24 hours since the epoch, which keeps the hours below
 * simple.
 */
const options = { timeZone: 'UTC' }
/**
 * The order matters: the five words in each row below follow it.
 */
const sensors = ['disabled', 'occupied', 'recently-occupied', 'unoccupied', 'unknown'] as const
/**
 * Room and desk texts with the same meaning share a code.
 */
const codes: Record<string, string> = {
  [texts.availableNow]: 'available',
  [texts.roomInUseButBookable]: 'bookable',
  [texts.partial]: 'partial',
  [texts.roomReservedUntil]: 'mine',
  [texts.roomBookedUntil]: 'booked',
  [texts.roomFull]: 'full',
  [texts.roomBookedButEmpty]: 'unused',
  [texts.unknown]: 'unknown',
  [texts.roomInUse]: 'used',
  [texts.roomEmpty]: 'empty',
  [texts.deskBookable]: 'available',
  [texts.deskEmptyAndBookable]: 'sit-or-book',
  [texts.deskReserved]: 'mine',
  [texts.deskBookedButEmpty]: 'unused',
  [texts.deskInUse]: 'used',
  [texts.deskRecentlyInUse]: 'recent',
  [texts.deskEmpty]: 'empty',
  [texts.firstComeFirstServed]: 'closed',
}

// A dash stands for no message. A busy room, for example, reads "booked" except in the fourth
// column, where the sensor reports it empty.
test.each([
  ['room', 'free', false, 'available bookable bookable available available'],
  ['room', 'partial-availability', false, 'partial partial partial partial partial'],
  ['room', 'reserved', false, 'mine mine mine mine mine'],
  ['room', 'busy', false, 'booked booked booked unused booked'],
  ['room', 'full', false, 'full full full unused full'],
  ['room', 'unknown', false, 'unknown unknown unknown unknown unknown'],
  ['room', undefined, false, '- used used empty unknown'],
  ['desk', 'free', false, 'available used recent sit-or-book available'],
  ['desk', 'free', true, 'closed used recent closed closed'],
  ['desk', 'partial-availability', false, 'partial partial partial partial partial'],
  ['desk', 'reserved', true, 'closed mine mine closed closed'],
  ['desk', 'full', false, 'used used recent unused used'],
  ['desk', 'unknown', false, 'unknown used recent empty unknown'],
  ['desk', undefined, true, '- used recent empty unknown'],
] as const)(
  'a %s with status %s (booking closed: %s) reads, by sensor state: %s',
  (type, status, isClosed, expected) => {
    // An undefined status passes no availability at all, as for a place without bookings.
    const messages = sensors.map(sensor =>
      vacancyMessage(type, status && { status }, sensor, { ...options, isOutsideBookingHours: isClosed }),
    )
    expect(messages.map(message => (message ? codes[message.text] : '-')).join(' ')).toBe(expected)
  },
)

const booking = (start: number, end: number, reservedByCurrentUser = false) => ({
  start: start * HOUR,
  end: end * HOUR,
  reservedByCurrentUser,
})

// In the second row, 10 to 14 is extended by 13 to 15, so the run ends at 15. In the last, the run
// stops at midnight, hour 48, although another booking follows directly.
test.each([
  ['back-to-back bookings', 'busy', [booking(10, 11), booking(11, 12), booking(12.5, 13)], 12],
  ['overlapping bookings', 'busy', [booking(10, 14), booking(11, 12), booking(13, 15)], 15],
  ['only the user’s own bookings', 'reserved', [booking(10, 11, true), booking(11, 12)], 11],
  ['the bookings of the next event’s day', 'busy', [booking(46, 47), booking(47, 48), booking(48, 49)], 48],
] as const)('"booked until" spans %s', (_, status, events, hour) => {
  // The first event doubles as the next one, where the run begins.
  expect(vacancyMessage('room', { status, events, nextEvent: events[0] }, 'disabled', options)?.time).toBe(hour * HOUR)
})
