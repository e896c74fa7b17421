import { tabbable } from 'tabbable'

/** Focuses the panel's input. Waits for a timer, because the click that caused it may still enable the input. */
export function resetBrowserFocus() {
  setTimeout(() => {
    const wrapper = document.querySelector('.auralo-search__input-wrapper')
    if (wrapper) tabbable(wrapper)[0]?.focus()
  })
}
