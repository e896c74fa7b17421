import type { Occupancy } from '../../base/records/bookings'
import type { XY } from '../../base/records/common'
import type { AvailabilityStatus } from '../../data/availability/availability'
import type { PlaceStatus } from '../../data/availability/place-status'

/** How a desk or room is drawn. "partly-reserved" is partial availability that includes the user's own booking. */
export type Look = PlaceStatus | 'partly-reserved'

/** Sensor data applies only to today, so on other days a working sensor counts as unoccupied. */
export const getOccupancyOnDay = (occupancy: Occupancy, isToday: boolean): Occupancy =>
  isToday || occupancy === 'unknown' || occupancy === 'disabled' ? occupancy : 'unoccupied'

/** @param isMine whether one of the user's own bookings lies within the hours that the map displays */
export function getDeskLook(status: AvailabilityStatus | undefined, occupancy: Occupancy, isMine: boolean): Look {
  const hasFreeTime = status === 'free' || status === 'partial-availability'
  const isInUse = occupancy === 'occupied' || occupancy === 'recently-occupied'
  if (!status || (hasFreeTime && isInUse)) return occupancy === 'disabled' ? 'unknown' : occupancy
  return status === 'partial-availability' && isMine ? 'partly-reserved' : status
}

/** A room's calendar takes precedence over its sensor. Undefined for a room with neither, which has no marker. */
export function getRoomLook(status: AvailabilityStatus | undefined, occupancy: Occupancy, isMine: boolean) {
  if (isMine) return status === 'partial-availability' ? 'partly-reserved' : 'reserved'
  if (status) return status === 'full' ? 'busy' : status
  if (occupancy === 'disabled') return undefined
  return occupancy === 'recently-occupied' ? 'occupied' : occupancy
}

/** The symbols that tell the looks apart without their colours. */
export const symbolOfLook: Partial<Record<Look, 'half' | 'ring' | 'dot' | 'tick' | 'slash'>> = {
  'partial-availability': 'half',
  'partly-reserved': 'half',
  'recently-occupied': 'ring',
  busy: 'dot',
  occupied: 'dot',
  reserved: 'tick',
  unknown: 'slash',
}

/** Returns a function that writes lengths, given in multiples of `r`, for an SVG path. */
const scaleBy =
  (r: number) =>
  (...lengths: number[]) =>
    lengths.map(length => Math.round(10 * length * r) / 10).join(' ')

/** The SVG path of a rounded square that extends `r` from the current point. */
export function getDeskOutline(r: number): string {
  const scaled = scaleBy(r)
  const [side, corner] = [1.48, 0.26]
  return [
    `m${scaled(-side / 2, -1)}`,
    `h${scaled(side)}q${scaled(corner, 0, corner, corner)}`,
    `v${scaled(side)}q${scaled(0, corner, -corner, corner)}`,
    `h${scaled(-side)}q${scaled(-corner, 0, -corner, -corner)}`,
    `v${scaled(-side)}q${scaled(0, -corner, corner, -corner)}z`,
  ].join('')
}

/** The SVG path of a look's symbol, for a desk or room marker that extends `r` from its centre. */
export function getSymbolPath(look: Look, { x, y }: XY, r: number, shape: 'desk' | 'room'): string | undefined {
  const scaled = scaleBy(r)
  const start = `M${x} ${y}m`
  switch (symbolOfLook[look]) {
    case 'half':
      return shape === 'room'
        ? `${start}${scaled(-0.707, -0.707)}a${scaled(1, 1)} 0 0 0 ${scaled(1.414, 1.414)}z`
        : `${start}${scaled(-0.92, -0.92)}l${scaled(-0.08, 0.18, 0, 1.48)}q${scaled(0, 0.26, 0.26, 0.26)}l${scaled(1.48, 0, 0.18, -0.08)}z`
    case 'ring':
    case 'dot':
      return `${start}${scaled(-0.4, 0)}a${scaled(0.4, 0.4)} 0 1 0 ${scaled(0.8, 0)}a${scaled(0.4, 0.4)} 0 1 0 ${scaled(-0.8, 0)}`
    case 'tick':
      return `${start}${scaled(-0.48, 0.04)}l${scaled(0.34, 0.36, 0.6, -0.72)}`
    case 'slash':
      return `${start}${scaled(-0.42, 0.42)}l${scaled(0.84, -0.84)}`
    default:
      return undefined
  }
}
