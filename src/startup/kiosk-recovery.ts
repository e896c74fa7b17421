import { modalizer } from '../kit/modals/modalizer'
import type { ConnectivityErrorMsg } from './screens/connectivity-error'

const RETRY_PERIOD = 60_000

/** Nobody taps a lobby screen, so it answers the connectivity screen and the reload dialog by itself. */
export function startKioskRecovery(connectivity: ConnectivityErrorMsg) {
  setInterval(() => {
    if (connectivity.showMessage) connectivity.tryAgain()
    if (modalizer('reloadModal').isWanted) void reloadIfReachable()
  }, RETRY_PERIOD)
}

/** A reload during an outage would end on the browser's error page, which never retries. */
async function reloadIfReachable() {
  const response = await fetch(location.href, { cache: 'no-store' }).catch(() => undefined)
  if (response?.ok) location.reload()
}
