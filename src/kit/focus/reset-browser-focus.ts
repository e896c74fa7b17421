import { focusable } from 'tabbable'

/** Moves the focus to the first thing inside that can take it, also one that is only being drawn. */
export function resetBrowserFocus(context: string | Element = 'body') {
  setTimeout(() => {
    const element = typeof context === 'string' ? document.querySelector(context) : context
    if (element) focusable(element)[0]?.focus()
  })
}
