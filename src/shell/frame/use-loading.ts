import { onScopeDispose, ref, watch } from 'vue'
import { useEvent } from '../../base/events'
import { createRequestGuard } from '../../base/request-guard'
import type { ScreenName } from '../../base/screens'
import type { LoadingService } from '../../data/current/loading-service'
import type { Router } from '../routing/router'

/** In ms. The bar stays this long after loading ends, so that it does not flicker between pages. */
const HIDE_DELAY = 1500

/** State of the loader bar: whether a page, or the location data that the page needs, is loading. */
export function useLoading(
  router: Pick<Router, 'current' | 'onStart'>,
  loadingService: Pick<LoadingService, 'isStateLoadingData'>,
) {
  const beginTransition = createRequestGuard()
  const loading = ref(false)
  /** The part of the app that loads: "temperature", "rooms" or "more". */
  const section = ref('')
  /** The screen that the router has entered, whose data may still be loading. Empty during a transition. */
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
    isLoaded => {
      clearTimeout(timer)
      if (isLoaded) timer = window.setTimeout(() => (loading.value = false), HIDE_DELAY)
    },
    { flush: 'sync' },
  )

  useEvent('LoaderBar.start', () => start('app.home'))
  useEvent('LoaderBar.success', () => (entered.value = 'app.location'))
  const removeHook = router.onStart(transition => {
    const isNewest = beginTransition()
    const isPage = ({ name = '' }) => name.startsWith('app.')
    // A new search or a panel opening over the page keeps the page, so it shows no bar.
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
