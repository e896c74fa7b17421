import type { PositioningProvider } from '../../base/phone'
import { getFloorDirection } from '../../data/buildings/floor-coordinates'
import { useCurrentLocation } from '../../data/location/current-location-store'
import type { SensorControls } from './fake-sensors'

const STEP_PERIOD = 1000
/** In floor pixels. */
const STEP_LENGTH = 20
const WALL_DISTANCE = 100

/**
 * Walks up and down the main corridor of the user's floor, which in the demo building runs across the middle of the
 * plan. Returns a function that stops the walk.
 */
export function startFakeWalk(provider: PositioningProvider, sensors: Omit<SensorControls, 'setSwitch'>): () => void {
  let x = WALL_DISTANCE
  let direction = 1
  function step() {
    const floor = useCurrentLocation().persistedLocationFloor
    if (!floor?.pixelToLatLng) return
    const { pixelToLatLng, mapDimensions, indoor_position_level_id: level } = floor
    if (x >= mapDimensions.x - WALL_DISTANCE) direction = -1
    if (x <= WALL_DISTANCE) direction = 1
    x += direction * STEP_LENGTH
    const pixel = [x, mapDimensions.y / 2, 1]
    const [latitude, longitude] = [0, 1].map(axis =>
      pixelToLatLng.reduce((sum, row, index) => sum + row[axis]! * pixel[index]!, 0),
    )
    // The fields of all three kits, each with a value that counts as accurate.
    const accuracy = { accuracyInMeters: -1, accuracyLevel: 'HIGH', type: 3 }
    sensors.reportPosition(provider, { latitude, longitude, level, floorLevel: level, ...accuracy })
    sensors.reportHeading(90 * direction - getFloorDirection(pixelToLatLng))
  }
  const timer = setInterval(step, STEP_PERIOD)
  return () => clearInterval(timer)
}
