import { trackEvent } from '../../base/analytics'
import { request } from '../../base/http'
import type { TemperatureUnit } from '../../base/records/session'
import { useUserInfo } from '../../data/user/user-info-store'

/** Changes in which unit the user reads temperatures, once the server has taken it. */
export async function chooseTemperatureUnit(unit: TemperatureUnit) {
  const user = useUserInfo()
  if (unit === user.temperatureUnit) return
  await request('form', 'POST', '/whoami/', { body: { temperature_unit: unit } })
  user.updateTemperatureUnit(unit)
  trackEvent('Temperature Units Toggled')
}
