/*
 * Checks three independent rules for search hits: whether a room still has bookable time, which
 * action a desk offers, and which page follows a picked zone. Each table states only what differs
 * from a default set up in the test body, so a row reads as one deviation.
 */
import { expect, test } from 'vitest'
import { getDeskAction, getPageForZone, hasBookableTime, type ActionState, type DeskFacts } from './hit-rules'

/**
 * Takes a day and time in December 2026 as UTC, so '21T13:00' is 13:00 on the 21st. That matches
 * the building's 'UTC' zone below.
 */
const at = (time: string) => Date.parse(`2026-12-${time}Z`)

// The chosen days matter, not the chosen hour: 17:45 on the 22nd passes because 08:00 to 09:00 is
// free that day. Without a day, the 14-day booking period extends today to midnight, so the time
// after 18:00 is free; a period of 1 stops at closing time, when the room is still full.
test.each<[string, string | undefined, object, object, boolean, string?]>([
  ['today, which is full while the building is open', '21T13:00', {}, {}, false],
  ['tomorrow, although today is full', '22T14:00', {}, {}, true],
  [
    'tomorrow, after a morning that is free',
    '22T17:45',
    { events: [{ start: at('22T09:00'), end: at('23T00:00') }] },
    {},
    true,
  ],
  ['today and tomorrow, although today is full', '21T13:00', {}, {}, true, '22T14:00'],
  ['today, which is full, and tomorrow, a day off', '21T13:00', {}, { nonWorkingDays: [2] }, false, '22T14:00'],
  ['tomorrow, beyond its lead time', '22T14:00', { leadTime: 60 }, {}, false],
  ['tomorrow, if it is not bookable', '22T14:00', { isBookable: false }, {}, false],
  ['no day, if later days can be booked', undefined, {}, {}, true],
  ['no day, if only today can be booked', undefined, {}, { roomAdvanceBookingPeriod: 1 }, false],
  [
    'no day, in a free room after closing',
    undefined,
    { events: [] },
    { roomAdvanceBookingPeriod: 1, dayEnd: '10:00' },
    false,
  ],
])(
  'hasBookableTime for %s (from %s, room %j, building %j) returns %s',
  (_case, from, changes, rules, expected, until = from) => {
    // The default event fills today's opening hours, 08:00 to 18:00, and leaves tomorrow free.
    const room = { isBookable: true, events: [{ start: at('21T08:00'), end: at('21T18:00') }], ...changes }
    const building = {
      tz: 'UTC',
      dayStart: '08:00',
      dayEnd: '18:00',
      nonWorkingDays: [],
      roomAdvanceBookingPeriod: 14,
      ...rules,
    }
    // Without `until`, the range starts and ends at the same instant and so covers one day.
    const chosen = from && until ? { start: at(from), end: at(until) } : undefined
    expect(hasBookableTime(room, chosen, at('21T10:00'), building)).toBe(expected)
  },
)

// The first row shows the order of the checks: once later days can be booked, neither a busy
// status nor the booking hours matter. A free desk that someone sits at gives 'see' instead of
// 'book'.
test.each<[Partial<DeskFacts>, ActionState]>([
  [{ status: 'busy', isTodayOnly: false, isOutsideBookingHours: true }, 'book'],
  [{ status: 'free' }, 'book'],
  [{ status: 'partial-availability' }, 'book'],
  [{ status: 'free', isOutsideBookingHours: true }, 'none'],
  [{ status: 'busy' }, 'none'],
  [{ status: 'busy', occupancy: 'occupied' }, 'see'],
  [{ status: 'free', occupancy: 'recently-occupied' }, 'see'],
  [{ isBookable: false }, 'see'],
  [{ status: 'free', isTodayOnly: false, hasDay: false }, 'none'],
  [{ status: 'free', hasDay: false }, 'none'],
])('a desk with %j offers "%s"', (facts, expected) => {
  // `status` stays undefined by default, which is why the row with only `isBookable: false` ends
  // in 'see' and not 'none'.
  const desk = {
    isBookable: true,
    hasDay: true,
    isTodayOnly: true,
    isOutsideBookingHours: false,
    status: undefined,
    occupancy: undefined,
  }
  expect(getDeskAction({ ...desk, ...facts })).toBe(expected)
})

// A temperature or lighting page gives way to the page that suits the zone's type, or to the map
// if neither does. The home page stays for an air zone but not for a room.
test.each([
  ['AirLocation', 'app.temperature', 'app.temperature'],
  ['LightLocation', 'app.temperature', 'app.lighting'],
  ['AirLocation', 'app.lighting', 'app.temperature'],
  [undefined, 'app.lighting', 'app.location'],
  ['RoomLocation', 'app.home', 'app.location'],
  ['AirLocation', 'app.home', 'app.home'],
  ['AirLocation', 'app.qrDeepLink', 'app.location'],
] as const)('picking a zone of type %s on %s leads to %s', (type, page, expected) => {
  expect(getPageForZone(type, page)).toBe(expected)
})
