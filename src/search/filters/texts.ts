/**
 * Wording for the search header and its filter controls. `titles` is keyed by filter name, so a
 * new filter needs an entry there, and {buildingName} must keep its name for the code that fills
 * it in.
 */
export const texts = {
  /** The header's title for each filter. */
  titles: {
    buildings: 'buildings',
    floors: 'floors',
    locations: 'locations',
    rooms: 'rooms',
    desks: 'desks',
    amenities: 'amenities',
    neighborhoods: 'neighborhoods',
    coworkers: 'Coworkers',
  },
  coworkersInBuilding: 'Coworkers in {buildingName}',
  clearFilters: 'Clear Filters',
  filters: 'Filters',
  filtersOptions: 'Click here to change the filters options',
  all: 'All',
  floor: 'Floor',
  neighborhood: 'Neighborhood',
  capacity: 'Capacity',
  labelCountry: 'Country',
  labelCity: 'City',
  otherCountries: 'Other Countries',
  otherCities: 'Other Cities',
  onlyWithReservations: 'Only show the people with reservations',
  onlyEhsResponders: 'Only show EHS Responders',
  onlyFirstAidAssistants: 'Only show First Aid Assistants',
} as const

/**
 * Takes the text from the entry above, so the two can't drift apart.
 */
export const sameInOtherLanguages = [texts.clearFilters]
