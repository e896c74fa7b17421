import { computed, onScopeDispose, ref, watchEffect } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit, type Events } from '../../base/events'
import { RequestStatus } from '../../base/request-status'
import { useService } from '../../base/services'
import { CurrentFeature } from '../../data/features/current-feature'
import { useLocationData } from '../../data/buildings/location-data-store'
import { reservationForDesk } from '../../data/reservations/user-reservations'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { useLiveListWait } from '../live-list-wait-store'
import { texts } from '../texts'

declare module '../../base/events' {
  interface Events {
    /** Opens the one-time introduction to choosing a desk on the map, for a user who has none. */
    'set-desk-intro-modal.open': undefined
  }
}

/** In ms. The user's desks do not load while the connection is down. */
const MAX_WAIT = 5000

const isOn = (feature: 'hideMap' | 'myWorkspace') => CurrentFeature.get(feature).hasBuildingAccess()

/** The greeting's link to the user's currently booked desk, falling back to their own desk. */
export function useMyWorkspace() {
  const router = useService('router')
  const favorites = useService('FavoritesStore')
  const location = useLocationData()

  const bookedDesk = computed(() => (location.locationDataLoaded ? reservationForDesk()?.desk : undefined))
  /** The desk's location; undefined while its building or zone is unknown. */
  const place = computed((): Events['Location.changeLocation'] | undefined => {
    const booked = bookedDesk.value
    if (booked) {
      const floor = location.findFloor(booked.floorId)
      const zone = location.findZoneForDesk(booked, floor)
      const { x, y } = booked
      return floor && zone && [floor.buildingShortname, floor.name, zone.zoneID, zone.zoneName, { x, y }, 'greeting']
    }
    const own = favorites.myDeskEntry
    if (!own?.building || !own.floor) return undefined
    const { building, floor, locationId, name, x, y } = own
    // Without a name, the location change would ignore the coordinates and use the centre of the zone.
    return [building.shortname, floor.name, locationId, name || own.location?.zoneName, { x, y }, 'greeting']
  })
  const hasDesk = computed(() => Boolean(bookedDesk.value ?? favorites.myDeskEntry))

  /** It is not known yet whether the user has a desk. */
  const isUnknown = computed(() => {
    const user = useUserInfo()
    const hasNoStream = user.status === RequestStatus.RESPONDED && user.disableWebsockets
    if (hasDesk.value || hasNoStream) return false
    const hasBookings = useUserReservationsSubscription().status === RequestStatus.RESPONDED
    return !favorites.fetched || !hasBookings || !location.locationDataLoaded
  })
  const wait = useLiveListWait()
  const hasTimedOut = ref(wait.hasWorkspaceTimedOut)
  const timer = setTimeout(() => (hasTimedOut.value = true), MAX_WAIT)
  onScopeDispose(() => clearTimeout(timer))
  watchEffect(() => (wait.hasWorkspaceTimedOut = isUnknown.value && hasTimedOut.value))
  const linkText = computed(() => (hasDesk.value ? texts.myWorkspace : texts.setWorkspace))

  /** Only selects the location; the link itself navigates to the map. */
  function clickMyDesk() {
    trackEvent('Set my desk location click', { 'Link text': linkText.value })
    if (!hasDesk.value) return emit('set-desk-intro-modal.open')
    if (!place.value) return
    const [building, floor, zone] = place.value
    emit('Location.changeLocation', place.value)
    trackEvent('Location Changed', {
      Location: `${building} ${floor} ${zone}`,
      'Location Change Method': 'Greeting',
    })
  }

  return {
    isShown: computed(() => router.isOpen('app.location') && !isOn('hideMap') && isOn('myWorkspace')),
    isPending: computed(() => isUnknown.value && !hasTimedOut.value),
    linkText,
    clickMyDesk,
  }
}
