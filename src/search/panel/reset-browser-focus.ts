import { tabbable } from 'tabbable'

/** Focuses the panel's input. Deferred, because the input may be disabled until the triggering click is handled. */
export function resetBrowserFocus() {
  setTimeout(() => {
    // Focusing the input would reopen a panel that has closed meanwhile.
    if (!document.getElementById('auralo-search-results')) return
    const wrapper = document.querySelector('.auralo-search__input-wrapper')
    if (wrapper) tabbable(wrapper)[0]?.focus()
  })
}
