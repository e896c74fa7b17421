/** In ms. A page that is still displayed this long after a navigation began has stayed, as it does for a download. */
const LEAVE_TIME = 5000

let leftAt = -Infinity
/** When the browser last restored the page from its back/forward cache. */
let restoredAt = -Infinity
/** In ms. How long to wait for a sign that the page is being left, where its start is not announced. */
let graceTime = 0

/** Call it before the app itself navigates to another page. */
export const notePageLeave = () => void (leftAt = performance.now())

export function reloadPage() {
  notePageLeave()
  location.reload()
}

/** Check this before a reload that the user has not asked for: in an outage, it would end on the browser's error page. */
export async function isServerReachable(): Promise<boolean> {
  const response = await fetch(location.href, { cache: 'no-store' }).catch(() => undefined)
  return response?.ok ?? false
}

/** Call once at startup. */
export function listenForPageLeave() {
  addEventListener('beforeunload', notePageLeave)
  addEventListener('pagehide', notePageLeave)
  let chunkFailedAt = -Infinity
  addEventListener('vite:preloadError', () => (chunkFailedAt = performance.now()))
  addEventListener('pageshow', ({ persisted }) => {
    if (!persisted) return
    // Menus and cards whose code was cut off would stay missing.
    if (chunkFailedAt > leftAt - LEAVE_TIME) void isServerReachable().then(isReachable => isReachable && reloadPage())
    leftAt = -Infinity
    restoredAt = performance.now()
  })
  // iPhones fire no `beforeunload`, so a page only learns that the user has left it when the next one arrives.
  if (navigator.vendor.startsWith('Apple')) graceTime = 2000
}

/**
 * WebKit and Firefox abort a page's requests as soon as the user navigates away, but display the page until the next
 * one arrives, and may restore it when the user goes back. Call this when a request has failed without a response.
 * While the user may be leaving, it waits, unless the device is offline. Resolves to whether the page was restored, so
 * that the request must be repeated.
 * @param startedAt when the request was sent, from `performance.now()`
 */
export async function wasCutOff(startedAt: number): Promise<boolean> {
  const remaining = Math.max(leftAt + LEAVE_TIME - performance.now(), graceTime)
  if (restoredAt <= startedAt && remaining > 0 && navigator.onLine) await waitForReturn(remaining)
  return restoredAt > startedAt
}

const waitForReturn = (timeout: number) =>
  new Promise<void>(resolve => {
    const timer = setTimeout(end, timeout)
    const onShow = ({ persisted }: PageTransitionEvent) => persisted && end()
    addEventListener('pageshow', onShow)
    // Otherwise the error of an outage could appear after the outage has ended.
    addEventListener('offline', end)
    function end() {
      clearTimeout(timer)
      removeEventListener('pageshow', onShow)
      removeEventListener('offline', end)
      resolve()
    }
  })

/** Loads again what leaving the page has cut off, once the browser has restored the page. */
export async function repeatIfCutOff<T>(load: () => Promise<T>): Promise<T> {
  const startedAt = performance.now()
  try {
    return await load()
  } catch (error) {
    if (await wasCutOff(startedAt)) return repeatIfCutOff(load)
    throw error
  }
}
