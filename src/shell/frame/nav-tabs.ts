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
  /** Where it is not the title of the screen. */
  text?: string
  icon: string
  /** It and those below it belong to the tab. */
  screen: ScreenName
  panel: string
  /** The building has to offer it. */
  feature?: FeatureName
  /** A list in the search panel over the map, from which its screens open. */
  filter?: 'rooms' | 'desks'
  /** Says why nothing opens where the user is now. */
  notHere?: string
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
    notHere: texts.noTemperature,
  },
  {
    icon: lighting,
    screen: 'app.lighting',
    panel: 'lightingPanel',
    feature: 'lighting',
    notHere: texts.noLighting,
  },
  {
    icon: workRequest,
    screen: 'app.workRequest',
    panel: 'workRequestPanel',
    feature: 'workRequest',
    notHere: texts.noWorkRequest,
  },
]

/** The list that lies open over the map, whose tab then counts as the current one. */
function openList({ current, includes }: Router) {
  const { q, filter } = current.params
  return includes('app.location') && q === true ? navTabs.find(tab => tab.filter && tab.filter === filter) : undefined
}

/** Some buildings take work requests on a card of the home page; until that is known there is no tab for them. */
function hasOwnPage({ screen }: NavTab): boolean {
  const { hasFetchedSDKCardsIds, fetchedSdkCardIds } = useCards()
  const isOnCard = fetchedSdkCardIds.some(({ template_kind }) => template_kind === 'WORK_ORDER')
  return screen !== 'app.workRequest' || (hasFetchedSDKCardsIds && !isOnCard)
}

/** The tabs as they are for this user in their present place. */
export function describeTabs(router: Router) {
  const list = openList(router)
  return navTabs
    .filter(hasOwnPage)
    .filter(({ feature, filter, screen }) => {
      const isBuilt = filter ? router.isBuilt('search') && router.isBuilt('app.location') : router.isBuilt(screen)
      return isBuilt && (!feature || CurrentFeature.get(feature).hasBuildingAccess())
    })
    .map(tab => ({
      ...tab,
      name: tab.text ? t(tab.text) : router.titleOf(tab.screen),
      target: tab.filter ? ('app.location' as const) : tab.screen,
      params: tab.filter ? { ...RESET_PARAMS, q: true, filter: tab.filter } : { ...RESET_PARAMS },
      isActive: list ? tab === list : router.includes(tab.screen),
      isDisabled: tab.notHere !== undefined && !router.isOpen(tab.screen),
    }))
}
