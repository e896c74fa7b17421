import type { Component } from 'vue'
import type { FeatureName } from '../../base/records/features'
import { useCards } from '../../data/cards/cards-store'
import { CurrentFeature, hasCoworkersAccess } from '../../data/features/current-feature'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useUserInfo } from '../../data/user/user-info-store'
import PlaceholderCard from './placeholder-card.vue'
import SelectedLocationCard from './selected-location/selected-location-card.vue'

interface BuiltInCard {
  id: string
  order: number
  isShown: () => boolean
  /** A card that is not built yet has none. */
  component?: Component
}

const isOn = (feature: FeatureName) => CurrentFeature.get(feature).hasBuildingAccess()
const hasMap = () => !isOn('hideMap')

/** The app's own cards, and for whom they are. */
export const builtInCards: readonly BuiltInCard[] = [
  { id: 'bookSpotCard', order: 0.2, isShown: () => isOn('workspaceReservationCard') },
  { id: 'selectedLocationCard', order: 1, isShown: hasMap, component: SelectedLocationCard },
  { id: 'coworkersCard', order: 1.5, isShown: hasCoworkersAccess },
  { id: 'searchCard', order: 2, isShown: () => hasMap() && useCurrentBuilding().data.id !== '' },
  { id: 'myMeetingsCard', order: 3.2, isShown: () => isOn('myMeetings') },
  { id: 'myDesksCard', order: 3.3, isShown: () => !useUserInfo().onPremSearch && isOn('desks') && isOn('myDesks') },
  {
    id: 'placeholderCard',
    order: 999,
    isShown: () => useCards().showPlaceholderCard,
    component: PlaceholderCard,
  },
]
