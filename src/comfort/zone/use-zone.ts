import { computed } from 'vue'
import { useService } from '../../base/services'
import type { KnownLocation } from '../../data/status/location-info'

export type Zone = Partial<Omit<KnownLocation, 'zoneIsValid'>> & { zoneIsValid?: boolean }

/** The user's zone. What was last known of one that the server has lost stays on screen. */
export function useZone() {
  const statusAPIPoller = useService('StatusAPIPoller')
  return computed<Zone>((last = {}) => {
    const info = statusAPIPoller.getLocationInfo()
    if (info.zoneIsValid) return info
    return info.zoneIsValid === undefined ? last : { ...last, zoneIsValid: false }
  })
}

/** Where the user's votes count. */
export const airZoneOf = ({ mode, zoneID, otherModeZones }: Zone) => (mode === 'air' ? zoneID : otherModeZones?.air)
