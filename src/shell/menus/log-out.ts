import { usePhone } from '../../base/phone'
import type { ServiceRegistry } from '../../base/services'
import { safeLocalStorage } from '../../base/storage'

/**
 * Also clears what the next person on this device need not find: where labels stood on the map, and on a phone all kept
 * replies.
 */
export function logOut(appService: Pick<ServiceRegistry['AppService'], 'logOut'>) {
  safeLocalStorage.removeAll('neighborhood-')
  const phone = usePhone()
  void phone.ready.then(() => phone.clearCache()).catch(console.warn)
  void appService.logOut()
}
