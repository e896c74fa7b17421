import type { FeatureName, FeatureScope, FeatureScopes } from '../../base/records/features'
import { useCurrentFeatures } from './current-features-store'

/** Reports the scopes (organization, building, ...) in which the user has access to one feature. */
export class CurrentFeature {
  constructor(private readonly scopes: FeatureScopes = {}) {}

  static get(name: FeatureName): CurrentFeature {
    return new CurrentFeature(useCurrentFeatures().features[name])
  }

  hasOrganizationAccess = () => this.has('organization')
  hasCampusAccess = () => this.has('campus')
  hasBuildingAccess = () => this.has('building')
  hasLocationAccess = () => this.has('location')
  hasPortfolioAccess = () => this.has('portfolio')

  has(scope: FeatureScope): boolean {
    return this.scopes[scope] === true
  }
}

/** Coworker search must be enabled for both the user's organization and their building. */
export function hasCoworkersAccess(): boolean {
  const coworkers = CurrentFeature.get('coworkers')
  return coworkers.hasOrganizationAccess() && coworkers.hasBuildingAccess()
}
