import { ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { useEvent } from '../../base/events'
import { texts } from './texts'

declare module '../../base/events' {
  interface Events {
    /** The phone's OS is older than the minimum set by the building owner. */
    OsVersionCheckError: { version: string }
  }
}

export type FatalError = { title: string; lines: readonly string[]; version?: string }

/** An incompatible app or an outdated OS. The error cannot be dismissed; the user can only exit the app. */
export function useFatalError() {
  const { nonCompatible, osVersion } = texts
  const fatalError = ref<FatalError>()
  useEvent('NonCompatibleError', () => {
    fatalError.value = { title: nonCompatible.title, lines: [nonCompatible.cause, nonCompatible.remedy] }
    trackEvent('Error', { 'Error Name': 'Non Compatible Mobile Error' })
  })
  useEvent('OsVersionCheckError', ({ version }) => {
    fatalError.value = {
      title: osVersion.title,
      lines: [osVersion.cause, osVersion.remedy, osVersion.minimum],
      version,
    }
    trackEvent('Error', { 'Error Name': 'OS Version Check Error' })
  })
  return fatalError
}
