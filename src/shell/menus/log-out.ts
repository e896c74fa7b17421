import { usePhone } from '../../base/phone'
import type { ServiceRegistry } from '../../base/services'
import { safeLocalStorage } from '../../base/storage'

/**
 * Logs out and clears data that the next user of this device should not see: stored map label positions and, on a
 * phone, the response cache.
 */
export function logOut(appService: Pick<ServiceRegistry['AppService'], 'logOut'>) {
  safeLocalStorage.removeAll('neighborhood-')
  const phone = usePhone()
  void phone.ready.then(() => phone.clearCache()).catch(console.warn)
  void appService.logOut()
}
