import lighting from '@tabler/icons/outline/bulb.svg?raw'
import desks from '@tabler/icons/outline/desk.svg?raw'
import rooms from '@tabler/icons/outline/door.svg?raw'
import home from '@tabler/icons/outline/home.svg?raw'
import map from '@tabler/icons/outline/map-2.svg?raw'
import temperature from '@tabler/icons/outline/temperature.svg?raw'
import workRequest from '@tabler/icons/outline/tool.svg?raw'
import type { FeatureName } from '../../base/records/features'
import type { ScreenName } from '../../base/screens'
import { t } from '../../base/translator'
import { useCards } from '../../data/cards/cards-store'
import { CurrentFeature } from '../../data/features/current-feature'
import { RESET_PARAMS } from '../../data/search/search-params'
import type { Router } from '../routing/router'
import { texts } from './texts'

interface NavTab {
  /** The tab's label. Defaults to the screen's title. */
  text?: string
  icon: string
  /** The tab is active on this screen and its descendants. */
  screen: ScreenName
  panel: string
  /** The tab is shown only if the building has this feature. */
  feature?: FeatureName
  /** If set, the tab opens the map's search panel with this filter instead of `screen`. */
  filter?: 'rooms' | 'desks'
  /** Tooltip shown when the tab is disabled at the user's current location. */
  unavailableHint?: string
}

export const navTabs: readonly NavTab[] = [
  { icon: home, screen: 'app.home', panel: 'homePanel' },
  { text: texts.maps, icon: map, screen: 'app.location', panel: 'locationPanel' },
  { icon: rooms, screen: 'app.rooms', panel: 'roomsPanel', feature: 'rooms', filter: 'rooms' },
  { text: texts.desks, icon: desks, screen: 'app.desks', panel: 'desksPanel', feature: 'desks', filter: 'desks' },
  {
    icon: temperature,
    screen: 'app.temperature',
    panel: 'temperaturePanel',
    feature: 'temperature',
    unavailableHint: texts.noTemperature,
  },
  {
    icon: lighting,
    screen: 'app.lighting',
    panel: 'lightingPanel',
    feature: 'lighting',
    unavailableHint: texts.noLighting,
  },
  {
    icon: workRequest,
    screen: 'app.workRequest',
    panel: 'workRequestPanel',
    feature: 'workRequest',
    unavailableHint: texts.noWorkRequest,
  },
]

/** The tab whose list is open in the map's search panel, if any. That tab counts as the active one. */
function findOpenListTab({ current, includes }: Router) {
  const { q, filter } = current.params
  return includes('app.location') && q === true ? navTabs.find(tab => tab.filter && tab.filter === filter) : undefined
}

/** Hides the work request tab if a home page card handles work requests, and until the cards have been fetched. */
function hasOwnPage({ screen }: NavTab): boolean {
  const { hasFetchedSDKCardsIds, hasFacilityRequestCard } = useCards()
  return screen !== 'app.workRequest' || (hasFetchedSDKCardsIds && !hasFacilityRequestCard)
}

/** The visible tabs and their state for this user at their current location. */
export function describeTabs(router: Router) {
  const list = findOpenListTab(router)
  return navTabs
    .filter(hasOwnPage)
    .filter(({ feature }) => !feature || CurrentFeature.get(feature).hasBuildingAccess())
    .map(tab => ({
      ...tab,
      name: tab.text ? t(tab.text) : router.titleOf(tab.screen),
      target: tab.filter ? ('app.location' as const) : tab.screen,
      params: tab.filter ? { ...RESET_PARAMS, q: true, filter: tab.filter } : { ...RESET_PARAMS },
      isActive: list ? tab === list : router.includes(tab.screen),
      isDisabled: tab.unavailableHint !== undefined && !router.isOpen(tab.screen),
    }))
}
