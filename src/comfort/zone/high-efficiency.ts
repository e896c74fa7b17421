import { settings } from '../../base/settings'
import { useCurrentBuilding } from '../../data/place/current-building-store'

/** High-efficiency buildings change their temperature only slightly and slowly, and get texts that explain this. */
export const isHighEfficiencyBuilding = () =>
  settings.highEfficiencyBuildings.includes(useCurrentBuilding().data.shortname)
