import type { Phone } from '../base/phone'
import { dataWhenAvailable } from '../base/promises'
import type { Portfolio } from '../base/records/places'
import { safeLocalStorage } from '../base/storage'
import { useCurrentBuilding } from '../data/place/current-building-store'

/** Missing parts count as 0, so 14 is as new as 14.0. */
export function isAtLeast(version: string, minimum: string): boolean {
  const [have, want] = [version, minimum].map(text => text.split('.').map(part => Number.parseInt(part) || 0))
  const at = want!.findIndex((part, index) => part !== (have![index] ?? 0))
  return at < 0 || (have![at] ?? 0) > want![at]!
}

/**
 * Waits for the first building's portfolio, stores whether it allows caching, and checks its minimum OS version.
 * Returns that minimum if the phone's OS is older.
 */
export async function checkOsVersion(phone: Phone): Promise<string | undefined> {
  const building = useCurrentBuilding()
  const { allowCache = false, minOSVersions } = await dataWhenAvailable(() =>
    building.data.portfolio.id ? building.data.portfolio : null,
  )()
  await phone.ready
  safeLocalStorage.set('cacheOption', allowCache)
  const platform = phone.device.platform.toLowerCase() as keyof NonNullable<Portfolio['minOSVersions']>
  const minimum = String(minOSVersions?.[platform] ?? '')
  return minimum && !isAtLeast(phone.device.version, minimum) ? minimum : undefined
}
