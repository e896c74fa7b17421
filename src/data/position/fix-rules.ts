import type { XY } from '../../base/records/common'
import type { Floor } from '../../base/records/places'
import { getFloorDirection, toFloorPixel, type LatLng } from '../buildings/floor-coordinates'
import type { BeaconFix } from './suggested-coordinates-store'

type Plan = Pick<Floor, 'pixelToLatLng' | 'mapDimensions' | 'declination'>

/**
 * The highest `accuracyInMeters` at which an infsoft fix is trusted. On iOS the value is a distance. On Android no distance
 * is trusted: only a negative value, which cannot be a distance, marks an accurate fix.
 */
const INFSOFT_ACCURACY_LIMIT = { ios: 5, android: -1 }
/** Pointr reports a position type in place of an accuracy; only this type is trusted. */
const POINTR_TRUSTED_TYPE = 3
/** In metres. */
const EARTH_RADIUS = 6_371_000

/** The point of a floor plan in whole pixels, or undefined unless it lies strictly inside the plan. */
export function positionOnPlan({ pixelToLatLng, mapDimensions: size }: Plan, coords: LatLng): XY | undefined {
  const pixel = toFloorPixel(pixelToLatLng, coords)
  if (!pixel || !size) return pixel
  const x = Math.round(pixel.x)
  const y = Math.round(pixel.y)
  return x > 0 && x < size.x && y > 0 && y < size.y ? { x, y } : undefined
}

/** Whether a floor plan covers the coordinates, borders included. */
export function isCoveredByPlan({ pixelToLatLng, mapDimensions: size }: Plan, coords: LatLng): boolean {
  const pixel = toFloorPixel(pixelToLatLng, coords)
  return Boolean(pixel && size && pixel.x >= 0 && pixel.x <= size.x && pixel.y >= 0 && pixel.y <= size.y)
}

/** Whether a position fix is accurate enough to determine the device's floor. */
export function isInRange(
  { accuracyInMeters, accuracyLevel }: Omit<BeaconFix, 'coords'>,
  { provider, hasPosition, isAndroid }: { provider: unknown; hasPosition: boolean; isAndroid: boolean },
): boolean {
  switch (provider) {
    case 'INFSOFT':
      return hasPosition && Number(accuracyInMeters ?? NaN) <= INFSOFT_ACCURACY_LIMIT[isAndroid ? 'android' : 'ios']
    case 'SIGNIFY':
      return accuracyLevel === 'HIGH' || accuracyLevel === 'MEDIUM'
    case 'POINTR':
      return hasPosition && accuracyInMeters === POINTR_TRUSTED_TYPE
    default:
      return false
  }
}

/** The great-circle distance in metres. */
export function metresBetween(a: LatLng, b: LatLng): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2
  const h = haversine(b.lat - a.lat) + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * haversine(b.lng - a.lng)
  return 2 * EARTH_RADIUS * Math.asin(Math.sqrt(h))
}

/** Turns a magnetic heading into whole degrees clockwise from the top of a floor plan. */
export const headingOnPlan = ({ pixelToLatLng, declination }: Plan, magneticHeading: number): number =>
  Math.round(magneticHeading + getFloorDirection(pixelToLatLng) + (Number.parseFloat(String(declination)) || 0))
