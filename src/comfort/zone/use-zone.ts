import { computed } from 'vue'
import { useService } from '../../base/services'
import type { KnownLocation } from '../../data/status/location-info'

export type Zone = Partial<Omit<KnownLocation, 'zoneIsValid'>> & { zoneIsValid?: boolean }

/** The user's zone. If the server reports it as invalid, the last known data is kept, with `zoneIsValid: false`. */
export function useZone() {
  const statusAPIPoller = useService('StatusAPIPoller')
  return computed<Zone>((last = {}) => {
    const info = statusAPIPoller.getLocationInfo()
    if (info.zoneIsValid) return info
    return info.zoneIsValid === undefined ? last : { ...last, zoneIsValid: false }
  })
}

/** The id of the air zone that the user's temperature votes apply to. */
export const airZoneOf = ({ mode, zoneID, otherModeZones }: Zone) => (mode === 'air' ? zoneID : otherModeZones?.air)

/** The temperature page moves a user from a room or a light zone to the air zone at the same position. */
export const isMovingToAirZone = ({ zoneIsValid, mode, otherModeZones }: Zone) =>
  zoneIsValid === true && mode !== 'air' && otherModeZones?.air !== undefined
