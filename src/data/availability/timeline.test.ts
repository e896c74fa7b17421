/*
 * Checks how a day is divided into blocks, by comparing each block's status and end hour with a
 * short text. Each case overrides parts of a default empty day in Berlin.
 */
import { expect, test } from 'vitest'
import { HOUR } from '../../base/time/time-zone'
import { getTimelineBlocks } from './timeline'

/** Hours since midnight in Berlin on a winter day. */
const at = (hour: number) => Date.parse('2026-12-21T00:00+01:00') + hour * HOUR
/**
 * Hours may be negative or exceed 24, which places a range on a neighbouring day.
 */
const range = (start: number, end: number, reservedByCurrentUser = false) => ({
  start: at(start),
  end: at(end),
  reservedByCurrentUser,
})
/**
 * `now` is 19:00 on the day before, so no "past" block appears unless a case sets its own time.
 */
const day = { date: at(12), now: at(-5), events: [], timeZone: 'Europe/Berlin' }

// A selection of several days keeps its times of day: -15 is 09:00 the day before and 41 is 17:00
// the day after, which gives 9 to 17.
test.each([
  ['today', { now: at(14), events: [range(9, 10), range(13, 15)] }, 'past 14, busy 15, free 24'],
  ['unsorted adjacent bookings', { events: [range(10, 11), range(9, 10)] }, 'free 9, busy 11, free 24'],
  ['a gap under a minute', { events: [range(9, 9.995), range(10, 11)] }, 'free 9, busy 11, free 24'],
  ['a booking inside another', { events: [range(10, 14), range(11, 12)] }, 'free 10, busy 14, free 24'],
  [
    'an overlapping own booking',
    { events: [range(0, 14), range(11, 12, true)] },
    'busy 11, reserved 12, busy 14, free 24',
  ],
  ['bookings across midnight', { events: [range(-2, 1), range(23, 26), range(30, 31)] }, 'busy 1, free 23, busy 24'],
  [
    'a selection over a booking',
    { events: [range(11, 13)], selection: range(10, 12) },
    'free 10, selected-free 11, selected-reserved 12, busy 13, free 24',
  ],
  ['a selection of several days', { selection: range(-15, 41) }, 'free 9, selected-free 17, free 24'],
  ['a selection until midnight', { selection: range(22, 24) }, 'free 22, selected-free 24'],
  ['a selection that ends after midnight', { selection: range(22, 27) }, 'free 22, selected-free 24'],
  ['a selection that began before midnight', { selection: range(-2, 3) }, 'selected-free 3, free 24'],
  ['a selection on another day', { selection: range(33, 35) }, 'free 24'],
  ['a day on which the clocks change', { date: Date.parse('2026-10-25T12:00Z') }, 'free 24'],
])('blocks and their end hours for %s', (_, input, expected) => {
  const blocks = getTimelineBlocks({ ...day, ...input })
  // Ends suffice, because each block starts where the previous one ends.
  expect(blocks.map(({ status, end }) => `${status} ${end / 60}`).join(', ')).toBe(expected)
  // Holds for the 25-hour day too, as widths come from wall-clock minutes.
  expect(blocks.reduce((sum, { width }) => sum + width, 0)).toBeCloseTo(100)
})
