import { computed } from 'vue'
import { usePhone } from '../../base/phone'
import { useWideScreen } from '../../kit/use-wide-screen'

/** True in the phone app at any width, and in windows narrower than a tablet's. */
export function usePhoneSized() {
  const isWide = useWideScreen()
  return computed(() => usePhone().isMobileApp || !isWide.value)
}
