/*
 * Turns a route's start or destination into translated display text, testing the special cases
 * before the ordinary place.
 */
import { t } from '../../base/translator'
import { isEmergencyExit, type Destination } from './endpoint'
import { texts } from './texts'

/** For example "Kitchen, Birch House - Floor 3". Returns "" for null. */
export function describeEndpoint(end: Destination | null): string {
  if (!end) return ''
  if (isEmergencyExit(end)) return t(texts.emergencyExitOutput)
  if (end.isCurrentPosition) return t(texts.currentLocation)
  const params = { name: end.name, building: end.building.fullname, floor: end.floor.name }
  // Without a name the result is, for example, "Birch House - Floor 3".
  return t(end.name ? texts.output : texts.floorOutput, params)
}
