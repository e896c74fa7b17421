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
  /** The name by which a server card can ask for this component. */
  componentName: string
  order: number
  isShown: () => boolean
  /** Missing for cards that are not implemented yet. */
  component?: Component
}

const isOn = (feature: FeatureName) => CurrentFeature.get(feature).hasBuildingAccess()
const hasMap = () => !isOn('hideMap')

/** The app's built-in cards and the conditions under which each is shown. */
export const builtInCards: readonly BuiltInCard[] = [
  { id: 'bookSpotCard', componentName: 'book-spot-card', order: 0.2, isShown: () => isOn('workspaceReservationCard') },
  {
    id: 'selectedLocationCard',
    componentName: 'selected-location-card',
    order: 1,
    isShown: hasMap,
    component: SelectedLocationCard,
  },
  { id: 'coworkersCard', componentName: 'coworkers-card', order: 1.5, isShown: hasCoworkersAccess },
  {
    id: 'searchCard',
    componentName: 'search-card',
    order: 2,
    isShown: () => hasMap() && useCurrentBuilding().data.id !== '',
  },
  { id: 'myMeetingsCard', componentName: 'my-meetings-card', order: 3.2, isShown: () => isOn('myMeetings') },
  {
    id: 'myDesksCard',
    componentName: 'my-desks-card',
    order: 3.3,
    isShown: () => !useUserInfo().onPremSearch && isOn('desks') && isOn('myDesks'),
  },
  {
    id: 'placeholderCard',
    componentName: 'placeholder-card',
    order: 999,
    isShown: () => useCards().showPlaceholderCard,
    component: PlaceholderCard,
  },
]
