/**
 * Strings for the directions search; the placeholder keys end in the endpoint names `from` and
 * `to`.
 */
export const texts = {
  placeholder_from: 'Search for Origin Location',
  placeholder_to: 'Search for destination',
  removeQuery: 'Remove query',
  expandInstructions: 'Click here to expand search results',
  closeInstructions: 'Click here to close search results',
  srSwapEndpoints: 'Swap to and from locations',
  srSubmit: 'Submit',
} as const
