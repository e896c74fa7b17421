import { onScopeDispose, ref, watch } from 'vue'
import { useEvent } from '../../base/events'
import { createRequestGuard } from '../../base/request-guard'
import type { ScreenName } from '../../base/screens'
import type { LoadingService } from '../../data/current/loading-service'
import type { Router } from '../routing/router'

/** So long the bar stays after the end, so that it does not flicker from page to page. */
const STAY = 1500

/** Whether a page, or what it has to know of the user's place, is on its way. */
export function useLoading(
  router: Pick<Router, 'current' | 'onStart'>,
  loadingService: Pick<LoadingService, 'isStateLoadingData'>,
) {
  const newTransition = createRequestGuard()
  const loading = ref(false)
  /** The part of the app that loads: "temperature", "rooms" or "more". */
  const section = ref('')
  /** This screen is there, but perhaps not yet what it shows. */
  const entered = ref<ScreenName | ''>('')
  let timer = 0

  function start(screen: ScreenName) {
    clearTimeout(timer)
    entered.value = ''
    section.value = screen.split('.')[1] ?? ''
    loading.value = true
  }
  watch(
    () => entered.value !== '' && !loadingService.isStateLoadingData(entered.value),
    isThere => {
      clearTimeout(timer)
      if (isThere) timer = window.setTimeout(() => (loading.value = false), STAY)
    },
    { flush: 'sync' },
  )

  useEvent('LoaderBar.start', () => start('app.home'))
  useEvent('LoaderBar.success', () => (entered.value = 'app.location'))
  const removeHook = router.onStart(transition => {
    const isNewest = newTransition()
    const isPage = ({ name = '' }) => name.startsWith('app.')
    // Another search, or something that opens over the page, changes no page.
    if (transition.exiting().some(isPage) && transition.entering().some(isPage))
      start(transition.to().name as ScreenName)
    const end = () => {
      if (isNewest() && loading.value) entered.value = router.current.name
    }
    transition.promise.then(end, end)
  }) as () => void
  onScopeDispose(() => {
    removeHook()
    clearTimeout(timer)
  })

  return { loading, section }
}
