/*
 * Checks how `layOutShortcuts` carries places over from one layout to the next, by passing each
 * row as the `previous` of a later one.
 */
import { expect, test } from 'vitest'
import { layOutShortcuts } from './shortcut-row'
import { getShortcuts } from './shortcuts'

/**
 * The result follows the order of `getShortcuts`, not that of the arguments.
 */
const show = (...actions: string[]) => getShortcuts().filter(({ action }) => actions.includes(action))
const labels = ({ cells }: ReturnType<typeof layOutShortcuts>) =>
  cells.map(({ shortcut, isPending }) => (isPending ? '…' : (shortcut?.action ?? 'empty')))

test('a place stays in the row for as long as the location is displayed', () => {
  // 'see-desks' is available but belongs to the place 'here', which is pending, so the loading
  // mark hides it.
  const loading = layOutShortcuts('z-1', show('temperature', 'directions', 'see-desks'), ['here', 'work-request'])
  expect(labels(loading)).toEqual(['…', 'temperature', '…', 'directions'])

  const available = show('temperature', 'directions')
  const loaded = layOutShortcuts('z-1', available, [], loading)
  expect(labels(loaded)).toEqual(['empty', 'temperature', 'empty', 'directions'])
  expect(labels(layOutShortcuts('z-1', available, [])), 'the next visit').toEqual(['temperature', 'directions'])
  expect(labels(layOutShortcuts('z-2', available, [], loaded)), 'another zone').toEqual(['temperature', 'directions'])

  const booked = layOutShortcuts('z-1', show('book-room'), [], loaded)
  // 'here' is pending again, but the previous row had 'book-room' there, so the new shortcut
  // replaces it directly.
  const reloading = layOutShortcuts('z-1', show('see-room-bookings'), ['here'], booked)
  expect(labels(reloading)[0], 'a displayed shortcut does not return to loading').toBe('see-room-bookings')
})
