import { ref, watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { createRequestGuard } from '../../base/request-guard'
import { useService } from '../../base/services'
import { RESET_PARAMS, type SearchParams } from '../../data/search/search-params'
import { useSearch } from '../../data/search/search-store'

/** Outside clicks on these elements do not close the panel: they either close it themselves or must leave it open. */
const IGNORED_CLICKS = 'a, .skip, .mobile-header__back, .modal-container, .modalizer, #mainToast'

const afterPaint = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Opens and closes the panel, and keeps the typed text in step with the URL. */
export function useSearchPanel() {
  const router = useService('router')
  const service = useService('SearchService')
  const search = useSearch()

  /** The URL follows a key press a moment later, so the input needs its own copy of the term. */
  const term = ref(search.params.term)
  let writesInFlight = 0
  const beginWrite = createRequestGuard()

  async function setTerm(text: string) {
    const isNewest = beginWrite()
    // Typing calls off a chosen hit that is still loading. The URL follows later and must not call off the next one: an
    // autocorrection changes the text at the moment of the tap.
    router.beginNavigation()
    term.value = text
    writesInFlight++
    // Navigating takes longer than a frame on a slow phone, so the typed letter is painted first.
    await afterPaint()
    if (isNewest()) await service.setParams({ term: text }, true, { custom: { isAutomatic: true } })
    writesInFlight--
  }

  /** Also drops a letter that is not in the URL yet, because a term reopens the panel. */
  function clearTerm() {
    beginWrite()
    term.value = ''
  }

  /** @param toFromActiveInput in directions mode, the route endpoint that the user is choosing */
  function open(toFromActiveInput: SearchParams['toFromActiveInput'] = '') {
    if (!service.q) void service.setParams({ q: true, toFromActiveInput }, false)
  }

  function close() {
    clearTerm()
    service.close()
  }

  function handleClickElsewhere({ target }: MouseEvent) {
    if (service.q && !(target as Element).closest(IGNORED_CLICKS)) close()
  }

  // A link may carry a term without `q`.
  if (term.value && !service.q) void setTerm(term.value)

  watch(
    () => search.params.term,
    text => {
      if (!writesInFlight) term.value = text
    },
  )
  watch(
    () => search.params.q,
    (isOpen, wasOpen) => {
      trackEvent(`Location Center ${isOpen ? 'Opened' : 'Closed'}`)
      if (!wasOpen) return
      clearTerm()
      if (search.params.term) void setTerm('')
    },
    { immediate: true },
  )

  return {
    term,
    setTerm,
    open,
    close,
    toggleLC: () => (service.q ? close() : open()),
    handleClickElsewhere,
    goToDefaultView: () => void service.setParams({ ...RESET_PARAMS, q: true }),
  }
}
