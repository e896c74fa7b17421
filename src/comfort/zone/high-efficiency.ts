import { settings } from '../../base/settings'
import { useCurrentBuilding } from '../../data/place/current-building-store'

/** Some buildings change their temperature only a little and slowly, and say so. */
export const isHighEfficiencyBuilding = () =>
  settings.highEfficiencyBuildings.includes(useCurrentBuilding().data.shortname)
