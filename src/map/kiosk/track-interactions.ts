import { trackEvent } from '../../base/analytics'
import { debounce } from '../../base/utils/function-utils'

const WHEEL_PAUSE = 300

function trackKioskMapInteraction({ target }: Event) {
  if (!(target as Element).closest('.leaflet-locationPopup-pane')) trackEvent('Kiosk Map Interaction')
}

/** Tracks each press, pinch or turn of the wheel on the map once, except in the popup. */
export function trackInteractions(map: HTMLElement) {
  const options = { capture: true, passive: true }
  map.addEventListener('pointerdown', event => event.isPrimary && trackKioskMapInteraction(event), options)
  map.addEventListener('wheel', debounce(trackKioskMapInteraction, WHEEL_PAUSE), options)
}
