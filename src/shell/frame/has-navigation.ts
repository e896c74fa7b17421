import { CurrentFeature } from '../../data/features/current-feature'

/** Some buildings want no ways from one page, or from one place, to another. */
export const hasNavigation = () =>
  !CurrentFeature.get('hideMap').hasBuildingAccess() && !CurrentFeature.get('hideNavigation').hasBuildingAccess()
