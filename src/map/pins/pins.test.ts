/*
 * Checks the pure rules for the location pin's place and picture, and for choosing a coworker's
 * booking to pin. Each table row names just the facts that matter to its case; the test bodies add
 * neutral values for the rest. Several rows meet more than one rule at once, so they fix the order
 * of the rules as well as their results.
 */
import { expect, test } from 'vitest'
import type { PinnedCoworker } from '../../base/records/search'
import { getLocationPin, getOwnPicture, type OwnPlaceFacts, type PinFacts } from './location-pin'
import { findPinnedBooking } from './pinned-bookings'

const desk = (status: string) => ({ id: 'desk', status })

// The fifth row replaces the zone id with a room's, so a favourite for the surrounding zone no
// longer matches. In the last row the desk's id is compared instead of the zone's, so the
// favourite 'zone' does not count either.
test.each<[Partial<OwnPlaceFacts>, string]>([
  [{}, 'default'],
  [{ desk: desk('reserved'), savedAs: 'My Desk' }, 'booked-desk'],
  [{ desk: desk('free'), savedAs: 'My Desk' }, 'my-desk'],
  [{ savedAs: 'Favorite', favoriteIds: ['zone'] }, 'favorite'],
  [{ savedAs: 'Favorite', favoriteIds: ['zone'], zoneId: 'room in that zone' }, 'default'],
  [{ savedAs: 'Favorite', favoriteIds: ['desk'], desk: desk('free') }, 'favorite'],
  [{ savedAs: 'Favorite', favoriteIds: ['zone'], desk: desk('free') }, 'default'],
])('the pin at the user’s location with %j shows the picture %s', (facts, picture) => {
  // The facts are spread last so that they override these values. A row without a desk is compared
  // by the id 'zone'.
  expect(getOwnPicture({ desk: undefined, savedAs: undefined, favoriteIds: [], zoneId: 'zone', ...facts })).toBe(
    picture,
  )
})

const own = { at: { x: 1, y: 1 }, picture: 'favorite' } as const
const at = { x: 2, y: 2 }
const tapped = { at, hasPin: true, deskId: undefined }

// The second row passes `own: undefined` explicitly, which overrides the default place when the
// facts are spread.
test.each<[string, Partial<PinFacts>, PinFacts['own']]>([
  ['rests at the own place', {}, own],
  ['is hidden on another floor', { own: undefined }, undefined],
  ['stays at the target when the popup closes during a move', { movingTo: at }, { at, picture: 'default' }],
  ['waits for the server before it confirms', { open: tapped, movingTo: at }, { at, picture: 'default' }],
  ['confirms a completed move', { open: tapped }, { at, picture: 'confirm' }],
  ['is hidden on an open desk', { open: { ...tapped, deskId: 'desk' } }, undefined],
  [
    'shows an open desk’s booker',
    { open: { ...tapped, deskId: 'desk' }, hasBooker: true },
    { at, picture: 'initials' },
  ],
  ['shows no booker at the own place', { open: { at, hasPin: false, deskId: 'desk' }, hasBooker: true }, own],
])('the location pin %s', (_, facts, pin) => {
  expect(getLocationPin({ own, movingTo: undefined, open: undefined, hasBooker: false, ...facts })).toEqual(pin)
})

/**
 * A booking lasts 10 units, so 'early' covers 0 to 10 and 'late' covers 10 to 20.
 */
const booking = (id: string, floorId: string, start: number) => ({ id, start, end: start + 10, desk: { floorId } })
/**
 * The order matters: without a usable preference the first booking left after filtering wins, here
 * 'early'.
 */
const bookedDesks = [booking('upstairs', 'f2', 0), booking('early', 'f1', 0), booking('late', 'f1', 10)]

// Touching ends do not overlap: hours 10 to 20 drop 'early', because its end of 10 is not greater
// than 10. A preferred booking that was filtered out, by floor or by hours, gives way to the first
// remaining one.
test.each([
  [undefined, 0, 20, 'early'],
  ['late', 0, 20, 'late'],
  ['upstairs', 0, 20, 'early'],
  ['early', 10, 20, 'late'],
  [undefined, 20, 30, undefined],
])('with preferred booking %s and hours %i to %i, pins booking %s', (showPinOnDeskWithId, start, end, id) => {
  const coworker = { bookedDesks, showPinOnDeskWithId } as unknown as PinnedCoworker
  expect(findPinnedBooking(coworker, 'f1', { start, end })?.id).toBe(id)
})
