import { trackEvent } from '../../base/analytics'
import { request } from '../../base/http'
import type { TemperatureUnit } from '../../base/records/session'
import { useUserInfo } from '../../data/user/user-info-store'

/** Saves the user's temperature unit on the server, and applies it locally once that succeeds. Never rejects. */
export async function chooseTemperatureUnit(unit: TemperatureUnit) {
  const user = useUserInfo()
  if (unit === user.temperatureUnit) return
  try {
    await request('form', 'POST', '/whoami/', { body: { temperature_unit: unit } })
  } catch {
    return
  }
  user.updateTemperatureUnit(unit)
  trackEvent('Temperature Units Toggled')
}
