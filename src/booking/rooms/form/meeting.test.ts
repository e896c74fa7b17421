/*
 * Checks the room form's pure functions: link validation, detecting and merging edits, and
 * building the request. The cases share one stored booking and the form content derived from it,
 * and they spread copies instead of changing either.
 */
import { expect, test } from 'vitest'
import type { RoomEvent } from '../../../base/records/bookings'
import {
  applyEdits,
  getEdits,
  getReservationParameters,
  hasBeenEdited,
  isLinkValid,
  toAddressOnlyGuest,
  toMeeting,
  type Meeting,
} from './meeting'

const userEmail = 'ada@birch.test'
/**
 * The user's own address and both scheduler addresses are filtered out by `toMeeting`, so
 * `unchanged` lists only bo as a guest.
 */
const booking = {
  start: 600_000,
  end: 1_800_000,
  title: 'Stand-up',
  meetingLink: 'https://meet.test/#/room/a@b',
  isOnline: false,
  attendees: ['scheduler+1@birch.test', userEmail, 'bo@birch.test', 'scheduler+2@birch.test'],
} as RoomEvent
const unchanged = toMeeting(booking, userEmail)

// The booking's own link has a slash and an "@" after the "#", which the pattern refuses. It
// passes only because it equals the stored link, and one more character makes it fail.
test.each([
  ['', true],
  ['meet.example', true],
  ['HTTPS://10.0.0.1:8080/a/b%20c?x=1&y=2#top', true],
  ['meet.example/my room', false],
  ['meet-.example', false],
  ['javascript:alert(1)', false],
  [`${'a'.repeat(5000)}!`, false],
  [booking.meetingLink, true],
  [`${booking.meetingLink}c`, false],
])('accepts only a valid or unchanged meeting link (case %#)', (link, isValid) =>
  expect(isLinkValid(link, booking)).toBe(isValid),
)

// An end of 1,799,999 counts as the same time as 1,800,000, although it falls in the previous
// clock minute.
test.each<[string, Partial<Meeting & { end: number }>, boolean]>([
  ['nothing', {}, false],
  ['the end by less than a minute', { end: booking.end - 1 }, false],
  ['the end', { end: booking.end + 60_000 }, true],
  ['the title', { title: '' }, true],
  ['the link', { meetingLink: '' }, true],
  ['the Teams box', { isTeamsMeeting: true }, true],
  ['a guest', { attendees: [toAddressOnlyGuest('cy@birch.test')] }, true],
])('detects whether the booking was edited after changing %s', (_, { end = booking.end, ...changes }, isEdited) => {
  expect(hasBeenEdited({ ...unchanged, ...changes }, { ...booking, end }, booking, userEmail)).toBe(isEdited)
})

test('applies only what the user changed to a meeting that another device has changed meanwhile', () => {
  const [bo, cy, di, ed] = ['bo', 'cy', 'di', 'ed'].map(name => toAddressOnlyGuest(`${name}@birch.test`))
  const before = { ...unchanged, attendees: [bo!, cy!] }
  // Has the same address as the stored guest but another id and name. Guests are compared by
  // address, so bo is neither added nor removed.
  const named = { id: 'u-bo', name: 'Bo Reed', email: bo!.email }
  const edits = getEdits({ ...before, meetingLink: '', attendees: [named, ed!] }, before)
  // The edits add ed, remove cy and clear the link. Here ed is already a guest and must not appear
  // twice, while di and the new title come from the other device and stay.
  const live = { ...before, title: 'Sync', meetingLink: 'meet.test/2', attendees: [cy!, di!, ed!] }
  expect(applyEdits(live, edits)).toEqual({ ...live, meetingLink: '', attendees: [di, ed] })
})

test('editing a booking keeps the guests, the user, the first scheduler address and the link', () => {
  // Addresses come out as guests, then the user, then the first scheduler address found, so
  // "scheduler+2" is dropped. The start of 600,000 ms is ten minutes after the epoch.
  expect(getReservationParameters(unchanged, booking, { roomId: 'zr-1', userEmail, booking })).toEqual({
    locationId: 'zr-1',
    startDate: '1970-01-01T00:10:00.000Z',
    endDate: '1970-01-01T00:30:00.000Z',
    title: 'Stand-up',
    meetingLink: booking.meetingLink,
    attendees: ['bo@birch.test', userEmail, 'scheduler+1@birch.test'],
    isOnline: false,
  })
})

test('sends an invalid link as null when the Teams checkbox is ticked', () => {
  // "meet." fails the pattern because a domain has to end in at least two letters.
  const meeting = { ...unchanged, meetingLink: 'meet.', isTeamsMeeting: true }
  expect(getReservationParameters(meeting, booking, { roomId: 'zr-1', userEmail }).meetingLink).toBeNull()
})
