import { modalizer } from '../kit/modals/modalizer'
import type { ConnectivityErrorMsg } from './screens/connectivity-error'

const RETRY_PERIOD = 60_000

/** Nobody taps a lobby screen, so it recovers from an outage by itself. */
export function startKioskRecovery(connectivity: ConnectivityErrorMsg) {
  // A chunk that has failed to load stays missing until the page reloads.
  let hasFailedChunk = false
  window.addEventListener('vite:preloadError', () => (hasFailedChunk = true))
  setInterval(() => {
    if (connectivity.showMessage) connectivity.tryAgain()
    if (hasFailedChunk || modalizer('reloadModal').isWanted) void reloadIfReachable()
    retryFailedImages()
  }, RETRY_PERIOD)
}

/** The map requests a tile only once per zoom, so a failed one would leave a hole in the plan. */
function retryFailedImages() {
  for (const image of document.querySelectorAll<HTMLImageElement>('img[src]'))
    if (image.complete && !image.naturalWidth) image.setAttribute('src', image.src)
}

/** A reload during an outage would end on the browser's error page, which never retries. */
async function reloadIfReachable() {
  const response = await fetch(location.href, { cache: 'no-store' }).catch(() => undefined)
  if (response?.ok) location.reload()
}
