/*
 * Builds the list of search categories offered in the current building, each with its picture. The
 * features are read again on each call. The result keeps the fixed sequence of the list, so a
 * feature can add or remove a tile but not move one.
 */
import type { FeatureName } from '../../../base/records/features'
import { CurrentFeature } from '../../../data/features/current-feature'
import type { SearchFilter } from '../../../data/search/search-params'
import buildings from './image-buildings.svg?no-inline'
import amenities from './image-coffee.svg?no-inline'
import desks from './image-desks.svg?no-inline'
import floors from './image-floors.svg?no-inline'
import locations from './image-locations.svg?no-inline'
import neighborhoods from './image-neighborhoods.svg?no-inline'
import rooms from './image-rooms.svg?no-inline'

/**
 * Coworkers are a search filter too, but the type keeps them from getting a tile here.
 */
type DiscoverFilter = Exclude<SearchFilter, 'coworkers'>

const isOn = (feature: FeatureName) => CurrentFeature.get(feature).hasBuildingAccess()

/** The kinds of things that the user can search for in the current building. */
export function discoverTiles() {
  const hasNavigation = !isOn('hideNavigation')
  // Locations stand in when neither desks nor rooms are on: turning on `rooms` swaps the locations
  // tile for the rooms tile.
  const tiles: { filter: DiscoverFilter; picture: string; isShown: boolean }[] = [
    { filter: 'buildings', picture: buildings, isShown: true },
    { filter: 'floors', picture: floors, isShown: hasNavigation },
    { filter: 'locations', picture: locations, isShown: hasNavigation && !isOn('desks') && !isOn('rooms') },
    { filter: 'rooms', picture: rooms, isShown: isOn('rooms') },
    { filter: 'desks', picture: desks, isShown: isOn('desks') },
    {
      filter: 'amenities',
      picture: amenities,
      isShown: isOn('amenities') || CurrentFeature.get('amenities').hasCampusAccess(),
    },
    { filter: 'neighborhoods', picture: neighborhoods, isShown: isOn('neighborhoods') },
  ]
  return tiles.filter(({ isShown }) => isShown)
}
