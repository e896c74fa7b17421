import { computed } from 'vue'
import { t } from '../../base/translator'
import { CurrentLocation } from '../../data/current/current-location'
import { nameOf, type Hit } from './hit'
import { useSavedPlaces } from './pins/use-saved-places'
import { texts } from './texts'

/** Logic shared by location and room hits. Both are zones, which the user can save and be located in. */
export function useZoneHit(getHit: () => Hit) {
  const { pinOf } = useSavedPlaces()
  const pin = computed(() => pinOf(getHit().id))
  const isMyDesk = computed(() => pin.value?.name === 'pin-mydesk')

  return {
    pin,
    isMyDesk,
    name: computed(() => {
      const hit = getHit()
      const isDeskInRoom = hit.hitType === 'room' && hit.entry?.itemType === 'desk'
      return isMyDesk.value && !isDeskInRoom ? t(texts.deskIn, { visname: nameOf(hit) }) : nameOf(hit)
    }),
    /** The saved spot. Without one, the user is placed near the zone's centre. */
    coordinates: computed(() => {
      const { entry } = getHit()
      return entry ? { x: entry.x, y: entry.y } : pin.value?.coordinates
    }),
    isCurrentLocation: computed(() => CurrentLocation.get().hasZoneId(getHit().id)),
  }
}
