import { CurrentFeature } from '../../data/features/current-feature'

/** False for buildings that turn off the navigation tabs and the floor and zone selection. */
export const hasNavigation = () =>
  !CurrentFeature.get('hideMap').hasBuildingAccess() && !CurrentFeature.get('hideNavigation').hasBuildingAccess()
