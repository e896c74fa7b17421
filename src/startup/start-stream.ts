import { isKiosk } from '../base/kiosk'
import type { ServiceRegistry } from '../base/services'
import { listenForCheckInPrompts } from '../booking/check-in/listen-for-check-in-prompts'
import { followCheckIns } from '../data/reservations/check-in-prompts'
import { useUserCheckInSubscription } from '../data/reservations/user-check-in-store'
import { useUserReservationsSubscription } from '../data/reservations/user-reservations-store'
import { ReconnectingSocket } from '../data/stream/reconnecting-socket'
import { websocketService } from '../data/stream/websocket-service'
import { useUserInfo } from '../data/user/user-info-store'

/** Connects the data stream and subscribes to the user's own data. A lazy chunk: no first control needs it. */
export function startStream(services: Pick<ServiceRegistry, 'FavoritesStore' | 'RecentsStore'>) {
  // On the kiosk a check-in prompt would cover the map, and let a visitor cancel the booking.
  if (!isKiosk()) {
    listenForCheckInPrompts()
    followCheckIns()
  }
  websocketService.setTimeoutDuration(useUserInfo().locationDataTimeout)
  websocketService.initialize(ReconnectingSocket)
  services.RecentsStore.initialize()
  services.FavoritesStore.initialize()
  useUserReservationsSubscription().subscribe()
  useUserCheckInSubscription().subscribe()
}
