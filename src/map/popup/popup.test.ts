/*
 * Checks the popup's pure rules: which actions it lists, on which side of a point it opens, how
 * far the map pans for it, and when two names count as similar. The action cases override a plain
 * zone and compare one string, which covers the order, the presence and the disabled state of the
 * actions together.
 */
import { expect, test } from 'vitest'
import { getPopupActions, type ActionFacts } from './popup-actions'
import { getPanOffset, getPopupSide, similarStrings } from './popup-rules'

/**
 * No desk or room is set, and a period of 7 days means that desks can be booked ahead. Rows that
 * set the period to 1 make the desk's status decide instead.
 */
const zone: ActionFacts = {
  hasAirZone: false,
  hasLightZone: false,
  canSave: true,
  isFavorite: false,
  myWorkspaceEnabled: true,
  hasWorkspace: false,
  isMyDesk: false,
  deskAdvanceBookingPeriod: 7,
  hasDeskDay: true,
  isLaterDay: false,
  isFacilityRequestCardPending: false,
}
const room = { isBookable: true, workOrderEnabled: true }
/**
 * While booking ahead is possible, neither 'busy' nor the booking hours hold back `bookDesk`. With
 * a period of 1, 'busy' hides it, and a free desk outside the hours shows it disabled.
 */
const desk = { isBookable: true, status: 'busy', isOutsideBookingHours: true } as const

// A bookable desk suppresses the workspace actions, and a shown `bookDesk` suppresses `bookRoom`.
// For the workspace itself, `removeAsMyDesk` takes the place of `removeFavorite`.
test.each<[string, Partial<ActionFacts>, string]>([
  ['a plain zone', {}, 'saveAsMyDesk saveAsFavorite'],
  ['an ordinary favourite', { hasWorkspace: true, isFavorite: true }, 'updateAsMyDesk removeFavorite'],
  ['the workspace', { hasWorkspace: true, isFavorite: true, isMyDesk: true }, 'removeAsMyDesk'],
  ['a busy desk in a room', { desk, room }, 'bookDesk workRequest saveAsFavorite'],
  ['a busy desk that is booked by the day only', { desk, deskAdvanceBookingPeriod: 1 }, 'saveAsFavorite'],
  [
    'a free desk outside the booking hours',
    { desk: { ...desk, status: 'free' }, deskAdvanceBookingPeriod: 1 },
    '(bookDesk) saveAsFavorite',
  ],
  [
    'a free desk before a weekend that ends the period',
    { desk: { ...desk, status: 'free' }, hasDeskDay: false },
    'saveAsFavorite',
  ],
  [
    'a room on a later day, without the data stream',
    { room, hasAirZone: true, hasLightZone: true, isLaterDay: true, canSave: false },
    'bookRoom (workRequest) (temperature) (lighting)',
  ],
])('lists the actions (disabled ones in brackets) for %s', (_, facts, expected) => {
  const actions = getPopupActions({ ...zone, ...facts })
  expect(actions.map(({ name, isDisabled }) => (isDisabled ? `(${name})` : name)).join(' ')).toBe(expected)
})

test('names are similar regardless of case and digits, but an empty name never is', () => {
  // Without its digit, '2' would equal the empty name, so the check for empty input has to come
  // before the comparison.
  expect([similarStrings('Kitchen 2', 'KITCHEN'), similarStrings('', '2')]).toEqual([true, false])
})

test('the popup opens above a point at or below 65 % of the view’s height, otherwise below it', () => {
  // The limit is 0.65 × 1000 = 650 and the comparison is strict, so 649 opens below and 650 above.
  expect([649, 650].map(y => getPopupSide({ x: 0, y }, { x: 400, y: 1000 }))).toEqual(['below', 'above'])
})

// On the left edge, min(max(60 − 100, 0), −20) gives −20; on the bottom edge, min(130 − 100, 50)
// gives 30. The tall box overflows by 200 but moves by 30 only, which puts its top exactly on the
// edge.
test.each([
  ['inside', { left: 10, top: 10, right: 90, bottom: 90 }, { x: 0, y: 0 }],
  ['over the left and bottom edges', { left: -20, top: 50, right: 60, bottom: 130 }, { x: -20, y: 30 }],
  ['taller than the view', { left: 10, top: 30, right: 90, bottom: 300 }, { x: 0, y: 30 }],
])('computes the pan offset for a popup that is %s', (_, box, offset) => {
  expect(getPanOffset(box, { left: 0, top: 0, right: 100, bottom: 100 })).toEqual(offset)
})
