import { isServerReachable } from '../base/page-leave'
import { modalizer } from '../kit/modals/modalizer'
import type { ConnectivityErrorMsg } from './screens/connectivity-error'

const RETRY_PERIOD = 60_000

/** Nobody taps a lobby screen, so it recovers from an outage by itself. */
export function startKioskRecovery(connectivity: ConnectivityErrorMsg) {
  let isChunkMissing = false
  // A chunk that failed in an outage stays missing until a reload. One that the browser blocks would fail again.
  async function onChunkError() {
    if (!(await isServerReachable())) isChunkMissing = true
  }

  async function recover() {
    if (connectivity.showMessage) connectivity.tryAgain()
    retryFailedImages()
    // A reload during an outage would end on the browser's error page, which never retries.
    if ((isChunkMissing || modalizer('reloadModal').isWanted) && (await isServerReachable())) location.reload()
  }

  window.addEventListener('vite:preloadError', () => void onChunkError())
  setInterval(() => void recover(), RETRY_PERIOD)
}

/** The map requests a tile only once per zoom, so a failed one would leave a hole in the plan. */
export function retryFailedImages() {
  for (const image of document.querySelectorAll<HTMLImageElement>('img[src]'))
    if (image.complete && !image.naturalWidth) image.setAttribute('src', image.src)
}
