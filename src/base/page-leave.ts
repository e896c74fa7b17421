/** In ms. A page that is still displayed this long after a navigation began has stayed, as it does for a download. */
const LEAVE_TIME = 5000

let leftAt = -Infinity

/** Call once at startup. */
export function listenForPageLeave() {
  addEventListener('beforeunload', () => (leftAt = performance.now()))
}

/**
 * WebKit and Firefox abort a page's requests as soon as the user navigates away, but display the page until the next
 * one arrives. Shows a network error at once, or, while the page is being left, only if the page stays after all.
 */
export function unlessLeaving(showError: () => void) {
  const remaining = leftAt + LEAVE_TIME - performance.now()
  if (remaining > 0) setTimeout(showError, remaining)
  else showError()
}
