/*
 * Extends the current selection with its zone and a display name, so that the popup's buttons and
 * its saving logic work on the same place.
 */
import { computed } from 'vue'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { getPreferredZone } from '../floor-map/place-at'
import { useSelection } from '../floor-map/use-selection'

/** The selected place's live records, with its zone and its display name. */
export function usePopupPlace() {
  const { place, desk, room } = useSelection()
  const location = useCurrentLocation()
  // The room's zone comes first; the location mode matters only outside a room.
  const zone = computed(
    () => place.value && (place.value.zones.room ?? getPreferredZone(place.value, location.persistedLocation.mode)),
  )
  // An empty desk name also falls through to the zone's name.
  return { place, desk, room, zone, name: computed(() => desk.value?.visname || (zone.value?.zoneName ?? '')) }
}
