import type { XY } from '../../base/records/common'

export interface LatLng {
  lat: number
  lng: number
}

type Affine = readonly [[number, number], [number, number], [number, number]]

/** Inverts a floor's `pixelToLatLng` matrix. The result maps [latitude, longitude, 1] to floor pixels. */
function invert(pixelToLatLng: number[][] | undefined): Affine | undefined {
  if (!pixelToLatLng) return undefined
  const [[a, b], [c, d], [e, f]] = pixelToLatLng as unknown as Affine
  const size = a * d - b * c
  if (!size) return undefined
  return [
    [d / size, -b / size],
    [-c / size, a / size],
    [(c * f - d * e) / size, (b * e - a * f) / size],
  ]
}

/** Returns undefined for a zero latitude or longitude, which devices send when they have no position. */
export function toFloorPixel(pixelToLatLng: number[][] | undefined, { lat, lng }: LatLng): XY | undefined {
  const matrix = invert(pixelToLatLng)
  if (!matrix || !lat || !lng) return undefined
  const [byLat, byLng, offset] = matrix
  return { x: lat * byLat[0] + lng * byLng[0] + offset[0], y: lat * byLat[1] + lng * byLng[1] + offset[1] }
}

/** The inverse of `toFloorPixel`. */
export function toLatLng(pixelToLatLng: number[][] | undefined, { x, y }: XY): LatLng | undefined {
  if (!pixelToLatLng) return undefined
  const [byX, byY, offset] = pixelToLatLng as unknown as Affine
  return { lat: x * byX[0] + y * byY[0] + offset[0], lng: x * byX[1] + y * byY[1] + offset[1] }
}

/** The floor plan's geographic rotation, in degrees. */
export function getFloorDirection(pixelToLatLng: number[][] | undefined): number {
  const matrix = invert(pixelToLatLng)
  return matrix ? (Math.atan2(matrix[0][0], matrix[1][0]) * 180) / Math.PI : 0
}
