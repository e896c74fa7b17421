/**
 * Holds the transit card's texts. `formatDeparture` chooses among the departure texts and fills in
 * `{mins}` and `{hours}`, so these names must match.
 */
export const texts = {
  departingNow: 'Leaving',
  departingLessThanHour: '{mins} mins',
  departingMoreThanHour: '{hours} hour {mins} mins',
  departingMoreThanTwoHours: '{hours} hours {mins} mins',
  headingTime: 'Time until departure',
  labelStation: 'Station',
  noResults: 'No departures could be found for this station.',
  seeMore: 'See More',
  srStationInstructions: 'Selecting a station will update the available transit options.',
} as const
