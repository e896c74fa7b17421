/*
 * Checks desk and room availability in two ways: tables of readable cases for one building, and
 * random cases compared with a simple model that examines every quarter hour. In both, the
 * building's rules, the current time and an optional range first become bookable hours, and these
 * together with the bookings give the status. `span` turns the tables' short texts into
 * timestamps, and `createRandom` makes the random rounds repeatable.
 */
import { expect, test, vi } from 'vitest'
import type { RoomEvent } from '../../base/records/bookings'
import { deskAvailabilityStatus, roomAvailabilityStatus } from './availability'
import { inOrder } from './calendar'
import { getDeskHours, getRoomHours, type BookingRules } from './bookable-hours'

const DAY = 24 * 3600_000
const QUARTER = 15 * 60_000

/**
 * The two advance periods count differently: 2 for rooms and 1 for desks both allow tomorrow
 * ("+1") and rule out the day after ("+2").
 */
const building: BookingRules = {
  tz: 'Europe/Berlin',
  dayStart: '08:00:00',
  dayEnd: '18:00:00',
  roomAdvanceBookingPeriod: 2,
  deskReservationStart: '08:00:00',
  deskReservationEnd: '18:00:00',
  deskAdvanceBookingPeriod: 1,
}

/** "9:30-11" on a Monday, or "+1 9-10" on the day after; a "!" marks the user's own booking. */
function span(text: string) {
  const [, day = '0', start = '', end = ''] = /^(?:\+(\d) )?([\d:]+)-([\d:]+)/.exec(text) ?? []
  const at = (time: string) => {
    const [hour, minute = 0] = time.split(':').map(Number)
    // Hours may exceed 24, so "9-41" ends at 17:00 on the next day. The fixed offset works because
    // Berlin has no clock change in these December days.
    return Date.parse('2026-12-21T00:00+01:00') + Number(day) * DAY + hour! * 4 * QUARTER + minute * 60_000
  }
  return { start: at(start), end: at(end), reservedByCurrentUser: text.endsWith('!') }
}
const spans = (text: string) => (text ? text.split(', ').map(span) : []) as unknown as RoomEvent[]
const minutesOf = (time: number) => (time - span('0-1').start) / 60_000
/**
 * Hours are not wrapped at midnight: 9:00 on the next day reads "33:00".
 */
const clock = (time: number) => `${Math.floor(minutesOf(time) / 60)}:${String(minutesOf(time) % 60).padStart(2, '0')}`

// A desk gap has to be long enough to count: bookings until 16:30 leave 30 minutes of 9-17 and
// give partial availability, but 16:40 leaves 20 and gives busy.
test.each([
  ['8', '', '', 'free'],
  ['8', '9-17', '9-16:30', 'partial-availability'],
  ['8', '9-17', '9-16:40', 'busy'],
  ['8', '9-17', '9-16:40!', 'reserved'],
  ['8', '9-17', '8-9, 17-18', 'free'],
  ['8', '9-17', '9-17, 10-11!', 'reserved'],
  ['8', '7-9', '8-9', 'busy'],
  ['8', '19-21', '', 'unknown'],
  ['8', '+1 9-17', '', 'free'],
  ['8', '+2 9-17', '', 'unknown'],
  // The closed hours overnight and the hours already past do not count as gaps.
  ['8', '9-41', '8-18, +1 8-18', 'busy'],
  ['12', '8-18', '12-18', 'busy'],
  ['12', '', '8-12', 'free'],
  ['12', '', '12-13', 'partial-availability'],
  ['19', '', '', 'unknown'],
])('at %s a desk from %s with the bookings "%s" is %s', (now, range, bookings, status) => {
  // Only the start of this span is used; the "-24" merely completes the format.
  const hours = getDeskHours(building, span(`${now}-24`).start, range ? span(range) : undefined)
  expect(deskAvailabilityStatus(spans(bookings), hours)).toEqual({ status })
})

// For a busy room, the time is when it next becomes free and the number is the minutes until the
// next booking or midnight: 10:55 to 24:00 is 785. Overlapping bookings count as one block, so
// 10-14 with 11-12 inside frees the room at 14:00.
test.each([
  ['9:50', '', '', 'free 9:50 for 480'],
  ['9:30', '', '10-11', 'free 9:30 for 30'],
  ['9:50', '', '10-11!, 13-14', 'reserved 10:00 for 60'],
  ['9:50', '', '10-11, 13-14', 'busy 11:00 for 120'],
  ['11:30', '', '10-14, 11-12, 15-16', 'busy 14:00 for 60'],
  ['9:50', '', '10-17, 17-24', 'full'],
  ['8', '10-11', '10:30-12', 'partial-availability'],
  ['8', '10-11', '10:10-10:55', 'busy 10:55 for 785'],
  ['8', '9-17', '9-17, 10-11', 'busy 17:00 for 420'],
  ['5', '6-7:30', '', 'unknown'],
  ['8', '+1 9-10', '', 'free 33:00 for 480'],
  ['8', '+2 9-10', '', 'unknown'],
])('at %s a room from %s with the bookings "%s" is %s', (now, range, bookings, expected) => {
  const hours = getRoomHours(building, span(`${now}-24`).start, range ? span(range) : undefined)
  const result = roomAvailabilityStatus(spans(bookings), hours)
  expect('at' in result ? `${result.status} ${clock(result.at)} for ${result.for}` : result.status).toBe(expected)
})

// The dates are those on which the building's clock changes, by only half an hour on Lord Howe
// Island. The device is in another zone, so calculating with its local time would give different
// days and hours.
test.each([
  ['Europe/Berlin', 'America/New_York', ['2026-03-29', '2026-10-25']],
  ['America/New_York', 'Asia/Kathmandu', ['2026-03-08', '2026-11-01']],
  ['Australia/Lord_Howe', 'Europe/Berlin', ['2026-04-05', '2026-10-04']],
  // Here the clock changes at midnight.
  ['America/Santiago', 'Australia/Lord_Howe', ['2026-04-05', '2026-09-06']],
])(
  'availability for a building in %s and a device in %s matches a brute-force quarter-hour model',
  (tz, device, changes) => {
    vi.stubEnv('TZ', device)
    const random = createRandom()
    const pick = <T>(...choices: T[]) => choices[random(choices.length)]!
    const wallClocks = new Map<number, { day: number; time: string }>()
    // The Swedish format gives "2026-03-29 14:30:00", so the date can be parsed and times can be
    // compared as strings.
    const format = new Intl.DateTimeFormat('sv', { timeZone: tz, dateStyle: 'short', timeStyle: 'medium' })
    function wallClock(cell: number) {
      const [day = '', time = ''] = format.format(cell).split(' ')
      const known = wallClocks.get(cell) ?? { day: Date.parse(day) / DAY, time }
      wallClocks.set(cell, known)
      return known
    }

    for (let round = 0; round < 400; round++) {
      const midday = Date.parse(`${pick(...changes)}T12:00Z`)
      // The current time lies between 48 hours before and almost 24 hours after midday UTC on the
      // day of the change. The range starts from 6 hours before it to nearly 54 hours after it, so
      // it can be partly or wholly past.
      const now = midday + (random(288) - 192) * QUARTER
      const start = now + (random(240) - 24) * QUARTER
      const range = { start, end: start + (1 + random(pick(8, 40, 200))) * QUARTER }
      // Empty strings stand for a building without opening hours, which the model treats as always
      // open.
      const [opens, closes] = pick(['', ''], ['07:30:00', '19:00:00'], ['09:00', '17:15'])
      const ahead = 1 + random(3)
      const events = inOrder(
        Array.from({ length: random(8) }, () => {
          const start = range.start + (random(100) - 20) * QUARTER
          return { start, end: start + (1 + random(pick(4, 60))) * QUARTER, reservedByCurrentUser: random(4) === 0 }
        }),
      ) as RoomEvent[]
      const rules = {
        tz,
        dayStart: opens,
        dayEnd: closes,
        roomAdvanceBookingPeriod: ahead + 1,
        deskReservationStart: opens,
        deskReservationEnd: closes,
        deskAdvanceBookingPeriod: ahead,
      }

      // Without a range, the rest of the building's day is evaluated.
      const requested = random(8) ? range : undefined
      const isRequested = (cell: number) =>
        requested ? start <= cell && cell < requested.end : wallClock(cell).day === wallClock(now).day
      const first = requested ? start : now
      // 400 quarters are 100 hours, twice the longest range of 50 hours, so no requested cell is
      // cut off.
      const cells = Array.from({ length: 400 }, (_, i) => first + i * QUARTER).filter(isRequested)
      const isOpen = (cell: number) => !opens || (wallClock(cell).time >= opens && wallClock(cell).time < closes)
      const bookingsOf = (cell: number) => events.filter(event => event.start <= cell && cell < event.end)
      const isFree = (cell: number) => !bookingsOf(cell).length
      const open = cells.filter(cell => cell >= now && isOpen(cell))
      const isTooFar = wallClock(Math.max(first, now)).day > wallClock(now).day + ahead
      // A desk gap needs two adjacent free quarters on the same day, so neither a single quarter
      // nor a pair across midnight counts.
      const isNeighbour = (cell: number) =>
        open.includes(cell + QUARTER) && isFree(cell + QUARTER) && wallClock(cell).day === wallClock(cell + QUARTER).day
      const isMine = open.some(cell => bookingsOf(cell).some(event => event.reservedByCurrentUser))

      // The order matters: `every` is true for an empty list, so having no open quarter must be
      // handled before asking whether all are free.
      const expectedOf = (hasGap: boolean, whenTaken: string) => {
        if (!open.length) return 'unknown'
        if (open.every(isFree)) return 'free'
        return hasGap ? 'partial-availability' : whenTaken
      }
      const desk = deskAvailabilityStatus(events, getDeskHours(rules, now, requested)).status
      const context = JSON.stringify({ round, now: new Date(now), requested, events, opens, ahead })
      // For desks the limit on days ahead applies only when there are opening hours; the room
      // check below applies it in either case.
      expect(desk, context).toBe(
        isTooFar && opens
          ? 'unknown'
          : expectedOf(
              open.some(cell => isFree(cell) && isNeighbour(cell)),
              isMine ? 'reserved' : 'busy',
            ),
      )

      if (!requested) continue
      const room = roomAvailabilityStatus(events, getRoomHours(rules, now, range))
      let next = open[0]!
      // The search ignores opening hours. If no quarter is open, `next` is undefined, which
      // matches no booking, so the loop ends immediately.
      while (!isFree(next)) next += QUARTER
      // A room that becomes free only on a later day than its first open quarter is full, not
      // busy.
      const isOver = open.length > 0 && wallClock(next).day !== wallClock(open[0]!).day
      const taken = room.nextEvent?.reservedByCurrentUser ? 'reserved' : isOver ? 'full' : 'busy'
      expect(room.status, context).toBe(isTooFar ? 'unknown' : expectedOf(open.some(isFree), taken))
      if (room.status === 'busy') expect(room.at, context).toBe(next)
    }
  },
)

/** A seeded random generator that returns integers below `limit`. */
function createRandom() {
  let state = 7
  return (limit: number) => {
    // The product stays below 2^53, so the arithmetic is exact. Each table row starts again from 7
    // and therefore sees the same sequence on every run.
    state = (state * 48271) % 2147483647
    return state % limit
  }
}
