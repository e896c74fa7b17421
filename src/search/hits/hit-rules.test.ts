import { expect, test } from 'vitest'
import { getDeskAction, getPageForZone, hasBookableTime, type ActionState, type DeskFacts } from './hit-rules'

const at = (time: string) => Date.parse(`2026-12-${time}Z`)

test.each([
  ['today, which is full', '21T10:00', {}, false],
  ['tomorrow, although today is full', '22T14:00', {}, true],
  ['tomorrow, beyond its lead time', '22T14:00', { leadTime: 60 }, false],
  ['tomorrow, if it is not bookable', '22T14:00', { isBookable: false }, false],
])('hasBookableTime for %s (from %s, room %j) returns %s', (_case, from, changes, expected) => {
  const room = { isBookable: true, events: [{ start: at('21T08:00'), end: at('22T00:00') }], ...changes }
  expect(hasBookableTime(room, at(from), at('21T10:00'), 'UTC')).toBe(expected)
})

test.each<[Partial<DeskFacts>, ActionState]>([
  [{ status: 'busy', isTodayOnly: false, isOutsideBookingHours: true }, 'book'],
  [{ status: 'free' }, 'book'],
  [{ status: 'partial-availability' }, 'book'],
  [{ status: 'free', isOutsideBookingHours: true }, 'none'],
  [{ status: 'busy' }, 'none'],
  [{ status: 'busy', occupancy: 'occupied' }, 'see'],
  [{ status: 'free', occupancy: 'recently-occupied' }, 'see'],
  [{ isBookable: false }, 'see'],
])('a desk with %j offers "%s"', (facts, expected) => {
  const desk = {
    isBookable: true,
    isTodayOnly: true,
    isOutsideBookingHours: false,
    status: undefined,
    occupancy: undefined,
  }
  expect(getDeskAction({ ...desk, ...facts })).toBe(expected)
})

test.each([
  ['AirLocation', 'app.temperature', 'app.temperature'],
  ['LightLocation', 'app.temperature', 'app.lighting'],
  ['AirLocation', 'app.lighting', 'app.temperature'],
  [undefined, 'app.lighting', 'app.location'],
  ['RoomLocation', 'app.home', 'app.location'],
  ['AirLocation', 'app.home', 'app.home'],
] as const)('picking a zone of type %s on %s leads to %s', (type, page, expected) => {
  expect(getPageForZone(type, page)).toBe(expected)
})
