import { tabbable } from 'tabbable'

/** Focuses the panel's input. Waits for a timer, because the click that caused it may still enable the input. */
export function resetBrowserFocus() {
  setTimeout(() => {
    // Focusing the input would reopen a panel that has closed meanwhile.
    if (!document.getElementById('auralo-search-results')) return
    const wrapper = document.querySelector('.auralo-search__input-wrapper')
    if (wrapper) tabbable(wrapper)[0]?.focus()
  })
}
