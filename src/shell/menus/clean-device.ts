import { usePhone } from '../../base/phone'
import { safeLocalStorage } from '../../base/storage'

/** What the next person on this device need not find: where labels stood on the map, and on a phone all kept replies. */
export function cleanDevice() {
  safeLocalStorage.removeAll('neighborhood-')
  const phone = usePhone()
  void phone.ready.then(() => phone.clearCache()).catch(console.warn)
}
