import { computed } from 'vue'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useLocationData } from '../../data/buildings/location-data-store'
import { AmenityIconService } from '../../kit/icons/amenity-icon-service'

/** What the page on show is called, in the user's language; that of an amenity is called like it. */
export function usePageTitle() {
  const { current } = useService('router')
  const locationData = useLocationData()
  const amenity = computed(() => {
    const id = current.params['amenityId']
    return id === undefined ? undefined : locationData.findAmenity({ id: id as Id })
  })
  return {
    title: computed(() => amenity.value?.visname || t(current.data.title ?? '')),
    amenityIconUrl: computed(() => {
      const kind = amenity.value?.kind
      return kind !== undefined && AmenityIconService.supports(kind) ? AmenityIconService.iconUrl(kind) : ''
    }),
  }
}
