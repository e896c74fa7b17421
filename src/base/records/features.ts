export type FeatureScope = 'building' | 'location' | 'campus' | 'organization' | 'portfolio'
/** Where a feature is switched on; a missing scope counts as off. */
export type FeatureScopes = Partial<Record<FeatureScope, boolean>>

export type FeatureName =
  | 'amenities'
  | 'availableDesksEnabled'
  | 'availableRoomsEnabled'
  | 'desks'
  | 'rooms'
  | 'lighting'
  | 'temperature'
  | 'workRequest'
  | 'coworkers'
  | 'myMeetings'
  | 'myDesks'
  | 'qrScan'
  | 'indoorPosition'
  | 'starSatTempLight'
  | 'customUserMenu'
  | 'directions'
  | 'emergencyExit'
  | 'myWorkspace'
  | 'pastActivity'
  | 'hideMap'
  | 'hideNavigation'
  | 'workspaceReservationCard'
  | 'disableInviteCoworkers'
  | 'neighborhoods'

/** Response of `/current_features/`: the features available to the user here. A missing feature is off. */
export type CurrentFeatures = Partial<Record<FeatureName | 'enablePrivacyScreen', FeatureScopes>>
