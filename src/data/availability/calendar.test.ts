/*
 * Checks the free-time and busy-time queries of `Calendar`, and the copy made by `cloneEvent`,
 * against one fixed UTC day. Bookings are written as short texts such as "10:00-11:00", which the
 * helpers turn into millisecond ranges. Each test builds its own calendar with an explicit `now`
 * and `cutoff`, so no result depends on the real clock.
 */
import { expect, test } from 'vitest'
import type { RoomEvent } from '../../base/records/bookings'
import { Calendar } from './calendar'
import { cloneEvent } from './calendar-event'

const at = (time: string) => Date.parse(`2026-12-21T${time}Z`)
const range = (text: string) => {
  const [start = '', end = ''] = text.split('-')
  return { start: at(start), end: at(end) }
}
/**
 * Splitting an empty text yields one empty string, which the filter drops, so '' means no
 * bookings.
 */
const ranges = (text: string) => text.split(', ').filter(Boolean).map(range)

test.each([
  ['', '16:00', {}, '16:00-18:00'],
  ['', '17:50', {}, undefined],
  ['10:00-11:00', '09:45', {}, '09:45-10:00'],
  ['10:00-11:00, 11:10-12:00', '10:30', {}, '12:00-18:00'],
  ['11:30-12:00, 10:00-11:00', '10:30', {}, '11:00-11:30'],
  ['', '16:00', { maxDurationTime: 10 }, undefined],
  ['', '13:00', { leadTime: 300 }, '13:00-18:00'],
  ['', '13:15', { leadTime: 300 }, undefined],
  ['', '16:00', { maxDurationTime: 0, leadTime: 0 }, '16:00-18:00'],
])('with the bookings "%s" the next free time after %s is found', (bookings, time, limits, free) => {
  // The lead time counts from this `now`, not from the queried time: 300 minutes from 08:00 still
  // allows a start at 13:00, but not at 13:15.
  const calendar = new Calendar(ranges(bookings), { now: at('08:00'), cutoff: at('18:00'), ...limits })
  expect(calendar.findNextBookableTime(at(time))).toEqual(free && range(free))
  expect(calendar.hasBookableTime(at(time))).toBe(free !== undefined)
  // A booking fits only if the free range starts at the queried time itself, not later.
  expect(calendar.canFitEvent(at(time))).toBe(free?.startsWith(time) ?? false)
})

test('a place is busy from 15 minutes before a booking until its end', () => {
  const calendar = new Calendar(ranges('10:00-11:00, 18:00-19:00'), { now: at('08:00'), cutoff: at('18:00') })
  // At 17:59 the place is free although a booking is a minute away, because that booking starts at
  // the cutoff and is ignored.
  const busy = ['09:45', '09:46', '10:59', '11:00', '17:59'].map(time => calendar.isBusyAt(at(time)))
  expect(busy).toEqual([false, true, true, false, false])
  expect([calendar.isBusyAt(at('09:00'), 60), calendar.isBusyAt(at('08:59'), 62)]).toEqual([false, true])
})

test('the user’s next bookings leave out those that have ended, and by default those after the cutoff', () => {
  const own = ranges('19:00-20:00, 07:00-08:00, 12:00-13:00').map(each => ({ ...each, reservedByCurrentUser: true }))
  const calendar = new Calendar([range('09:00-10:00'), ...own], { now: at('08:00'), cutoff: at('18:00') })
  expect(calendar.getMyNextEvent()).toMatchObject(range('12:00-13:00'))
  expect(calendar.getMyNextEvent(at('13:00'))).toBeUndefined()
  expect(calendar.getMyNextEvents(at('13:00'), false)).toMatchObject(ranges('19:00-20:00'))
})

test.each([
  ['', '10:45'],
  ['10:40-11:00', '10:40'],
  ['10:30:30-11:00', undefined],
  ['09:00-12:00', undefined],
])('with "%s" booked a meeting from 10:00 to 10:30 can last until %s', (bookings, until) => {
  // A next booking less than a minute after the end blocks the extension, hence undefined for
  // 10:30:30.
  const extend = (limits: object) =>
    new Calendar(ranges(bookings), { now: at('10:00'), cutoff: at('18:00'), ...limits }).getNextExtendableTime(
      range('10:00-10:30'),
    )
  expect(extend({})).toBe(until && at(until))
  // Even the shortest extension, to 10:40, would make 40 minutes and exceed the maximum of 30.
  expect(extend({ maxDurationTime: 30 })).toBeUndefined()
})

test('cloneEvent keeps the times and the title and drops the id and the booker', () => {
  const event = { ...range('10:00-11:00'), reservationId: 'r1', title: 'Plan', bookedBy: 'Ada', meetingLink: null }
  expect(cloneEvent(event as RoomEvent)).toEqual({
    ...range('10:00-11:00'),
    startDate: new Date(at('10:00')),
    endDate: new Date(at('11:00')),
    title: 'Plan',
    description: '',
    meetingLink: null,
    isOnline: false,
    attendees: [],
    bookedBy: '',
    userWorkspaceShared: false,
  })
})
