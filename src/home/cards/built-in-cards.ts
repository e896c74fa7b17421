/*
 * Defines the home page's built-in cards as data: an id, a position, a condition and a component
 * for each. The conditions are functions that read the stores when called, so they follow later
 * changes in features, building and user. Lazily loaded cards wait for the first page and show a
 * placeholder until their chunk arrives. The two bookable cards also show one while their building
 * check is pending.
 */
import { defineAsyncComponent, h, type Component } from 'vue'
import { firstPageLoaded } from '../../base/first-page'
import type { FeatureName } from '../../base/records/features'
import { useCards } from '../../data/cards/cards-store'
import { CurrentFeature, hasCoworkersAccess } from '../../data/features/current-feature'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useWhereami } from '../../data/place/whereami-store'
import { useUserInfo } from '../../data/user/user-info-store'
import SplitCard from '../../kit/cards/split-card.vue'
import type { BookableKind } from './bookable/bookable-buildings-store'
import { bookableCardState } from './bookable/bookable-check'
import BookablePlaceholder from './bookable/bookable-placeholder.vue'
import BookingsPlaceholder from './bookings-placeholder.vue'
import CoworkersCard from './coworkers/coworkers-card.vue'
import SearchCard from './discover/search-card.vue'
import PlaceholderCard from './placeholder-card.vue'
import { retriable } from './retriable'
import SelectedLocationCard from './selected-location/selected-location-card.vue'

interface BuiltInCard {
  id: string
  /** A server card with this component name is rendered with this component. */
  componentName: string
  /**
   * Fractions fit a card between two others, such as 1.5 between 1 and 2.
   */
  order: number
  /**
   * Reads Pinia stores, so it must not be called before Pinia is active.
   */
  isShown: () => boolean
  component: Component
}

const isOn = (feature: FeatureName) => CurrentFeature.get(feature).hasBuildingAccess()
/**
 * The feature is negative: the map exists unless `hideMap` is on.
 */
const hasMap = () => !isOn('hideMap')
/**
 * `disableWebsockets` is true until the user's profile has loaded, so cards with this condition
 * stay hidden until then.
 */
const hasStream = () => !useUserInfo().disableWebsockets

/** Shows the placeholder without delay, to reserve the card's space while its chunk loads. */
const lazyCard = (loader: () => Promise<Component>, loadingComponent: Component) =>
  defineAsyncComponent({ loader: retriable(() => firstPageLoaded().then(loader)), loadingComponent, delay: 0 })

/** Also true while only the building's id is known, so that cards appear early and do not shift the layout later. */
function hasBuilding() {
  // With a remembered id "b1", this is true before loading ends. Once loading has ended without a
  // building, the remembered id no longer counts.
  const { loaded, data } = useCurrentBuilding()
  return data.id !== '' || (!loaded && useWhereami().lastBuildingId !== '')
}

function bookableCard(kind: BookableKind) {
  // Created once per kind, outside the render function below. Creating it there would give Vue a
  // new component type on each render and remount the card. The kind doubles as the export name in
  // the shared chunk.
  const card = lazyCard(async () => (await import('./bookable/bookable-cards'))[kind], BookablePlaceholder)
  return {
    // "pending" counts as shown, because the placeholder has to be rendered to keep the space.
    isShown: () => bookableCardState(kind) !== 'hidden',
    // Reads the state during rendering, so the placeholder gives way to the card when the check
    // finds a bookable place.
    component: () => h(bookableCardState(kind) === 'shown' ? card : BookablePlaceholder),
  }
}

/** The app's built-in cards and the conditions under which each is shown. */
export const builtInCards: readonly BuiltInCard[] = [
  {
    id: 'bookSpotCard',
    componentName: 'book-spot-card',
    order: 0.2,
    isShown: () => isOn('workspaceReservationCard'),
    component: lazyCard(() => import('../../booking/cards/book-spot-card.vue'), SplitCard),
  },
  {
    id: 'selectedLocationCard',
    componentName: 'selected-location-card',
    order: 1,
    isShown: hasMap,
    component: SelectedLocationCard,
  },
  {
    id: 'coworkersCard',
    componentName: 'coworkers-card',
    order: 1.5,
    isShown: hasCoworkersAccess,
    component: CoworkersCard,
  },
  {
    id: 'searchCard',
    componentName: 'search-card',
    order: 2,
    // Needs both: a building without a map has no search card, nor does a map without a known
    // building.
    isShown: () => hasMap() && hasBuilding(),
    component: SearchCard,
  },
  {
    id: 'bookableRooms',
    componentName: 'bookable-rooms-card',
    order: 3,
    ...bookableCard('rooms'),
  },
  {
    id: 'bookableDesks',
    componentName: 'bookable-desks-card',
    order: 3.1,
    ...bookableCard('desks'),
  },
  {
    id: 'myMeetingsCard',
    componentName: 'my-meetings-card',
    order: 3.2,
    // Unlike the desks card below, this one does not depend on the kind of search.
    isShown: () => hasStream() && isOn('myMeetings'),
    component: lazyCard(() => import('../../booking/cards/my-meetings-card.vue'), BookingsPlaceholder),
  },
  {
    id: 'myDesksCard',
    componentName: 'my-desks-card',
    order: 3.3,
    // Only true for `onPremSearch` hides the card; null and undefined both pass. Both desk
    // features must be on for the building.
    isShown: () => hasStream() && !useUserInfo().onPremSearch && isOn('desks') && isOn('myDesks'),
    component: lazyCard(
      () => import('../../booking/cards/my-desks-card.vue'),
      () => h(BookingsPlaceholder, { hasTabs: useCurrentBuilding().data.delegateDeskBooking }),
    ),
  },
  {
    id: 'placeholderCard',
    componentName: 'placeholder-card',
    order: 999,
    // Wrapped in a function so that the cards store is first used when the condition is evaluated,
    // not when this module loads.
    isShown: () => useCards().showPlaceholderCard,
    component: PlaceholderCard,
  },
]
