/*
 * Checks which screen findScreen picks for a path, including nested screens, trailing slashes,
 * redirect targets and addresses that match nothing.
 */
import { expect, test } from 'vitest'
import { findScreen } from './preload-page'

test.each([
  ['/app/location', 'app.location'],
  ['/app/location/directions/', 'app.location.directions'],
  ['/app/rooms/f3/r7/booking/m1/edit', 'app.rooms.booking.edit'],
  ['/app/maps/floor/f3/~10_20', 'app.qrDeepLink'],
  ['/app', undefined],
  ['/somewhere', undefined],
])('the page at %s is %s', (address, screen) => expect(findScreen(address)).toBe(screen))
