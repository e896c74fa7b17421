import type { SearchHitRecord } from '../../data/search/search-back-end'
import { texts } from './texts'

/** The choices for buildings without a country or city. They are translated only for display. */
export const OTHER_COUNTRIES = texts.otherCountries
export const OTHER_CITIES = texts.otherCities

export const countryOf = ({ country }: SearchHitRecord) => country || OTHER_COUNTRIES
export const cityOf = ({ city }: SearchHitRecord) => city || OTHER_CITIES

/** Lists the buildings of each campus after it. */
export const withNestedBuildings = (hits: readonly SearchHitRecord[]): SearchHitRecord[] =>
  hits.flatMap(hit => [hit, ...(hit.buildings ?? [])])

/** The cities of each country. */
export function createBuildingFilterMap(hits: readonly SearchHitRecord[]): Map<string, Set<string>> {
  const cities = new Map<string, Set<string>>()
  for (const hit of withNestedBuildings(hits))
    cities.set(countryOf(hit), (cities.get(countryOf(hit)) ?? new Set<string>()).add(cityOf(hit)))
  return cities
}
