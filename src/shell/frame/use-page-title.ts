import { computed } from 'vue'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useLocationData } from '../../data/buildings/location-data-store'

/** The translated title of the current page. An amenity page uses the amenity's name and icon. */
export function usePageTitle() {
  const { current } = useService('router')
  const locationData = useLocationData()
  const amenity = computed(() => {
    const id = current.params['amenityId']
    return id === undefined ? undefined : locationData.findAmenity({ id: id as Id })
  })
  return {
    title: computed(() => amenity.value?.visname || t(current.data.title ?? '')),
    amenityKind: computed(() => amenity.value?.kind),
  }
}
