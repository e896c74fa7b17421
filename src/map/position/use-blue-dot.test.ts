/*
 * Checks that a request to select the device's position is passed on only while the device is on
 * the displayed floor. The effect scope lets the composable run without a component.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { emit } from '../../base/events'
import { SuggestedCoordinates } from '../../data/position/suggested-coordinates'
import { useBeaconLocation } from './use-blue-dot'

test('selects the device’s position on request, but only on the device’s floor', () => {
  const selectMapPoint = vi.fn()
  const scope = effectScope()
  scope.run(() => useBeaconLocation(selectMapPoint))
  vi.spyOn(SuggestedCoordinates, 'position').mockReturnValue({ x: 1, y: 2 })
  for (const isOnFloor of [false, true]) {
    vi.spyOn(SuggestedCoordinates, 'isUserOnCurrentFloor').mockReturnValue(isOnFloor)
    emit('selectedLocation.setBeaconLocation')
  }
  scope.stop()
  // Two requests but one call: the first was ignored although a position was available.
  expect(selectMapPoint.mock.calls).toEqual([[{ x: 1, y: 2 }]])
})
