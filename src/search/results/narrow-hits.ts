import type { Id } from '../../base/records/common'
import { nestInCampus } from '../../data/search/hits'
import type { SearchHitRecord } from '../../data/search/search-back-end'
import { cityOf, countryOf, withNestedBuildings } from '../filters/building-filter-map'
import { fitsChoice } from '../filters/subfilters'
import type { SearchCriteria } from './search-request'

/** A hit without a value for the field passes the subfilter. */
const mayFit = (choice: Id | undefined, value: Id | undefined) => value === undefined || fitsChoice(choice, value)

/** Drops the hits that contradict a subfilter. The building server's search ignores most subfilters. */
export function narrowHits(hits: SearchHitRecord[], criteria: SearchCriteria): SearchHitRecord[] {
  const { floorSelected, neighborhood, country, city, onlyEhsResponders, onlyFirstAidAssistants } = criteria.subfilters
  switch (criteria.filter) {
    case 'buildings':
      return nestInCampus(
        withNestedBuildings(hits).filter(hit => fitsChoice(country, countryOf(hit)) && fitsChoice(city, cityOf(hit))),
      )
    case 'rooms':
    case 'desks':
      return hits.filter(hit => mayFit(neighborhood, hit.neighborhood))
    case 'neighborhoods':
      return hits.filter(hit =>
        floorSelected === 'All' ? mayFit(criteria.buildingId, hit.building) : mayFit(floorSelected, hit.floor),
      )
    case 'coworkers':
      return hits.filter(
        hit => (!onlyEhsResponders || hit.ehsResponder) && (!onlyFirstAidAssistants || hit.firstAidAssistant),
      )
    default:
      return hits
  }
}
