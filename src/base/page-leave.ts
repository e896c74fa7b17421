/** In ms. A page that is still displayed this long after a navigation began has stayed, as it does for a download. */
const LEAVE_TIME = 5000

let leftAt = -Infinity
/** In ms. How long to wait for a sign that the page is being left, where its start is not announced. */
let graceTime = 0

/** Call it before the app itself navigates to another page. */
export const notePageLeave = () => void (leftAt = performance.now())

export function reloadPage() {
  notePageLeave()
  location.reload()
}

/** Call once at startup. */
export function listenForPageLeave() {
  addEventListener('beforeunload', notePageLeave)
  addEventListener('pagehide', notePageLeave)
  // iPhones fire no `beforeunload`, so a page only learns that the user has left it when the next one arrives.
  if (navigator.vendor.startsWith('Apple')) graceTime = 2000
}

/**
 * WebKit and Firefox abort a page's requests as soon as the user navigates away, but display the page until the next
 * one arrives. Shows a network error at once, or, if the user may be leaving, only if the page stays after all.
 */
export function unlessLeaving(showError: () => void) {
  const remaining = Math.max(leftAt + LEAVE_TIME - performance.now(), graceTime)
  if (remaining > 0) setTimeout(showError, remaining)
  else showError()
}
