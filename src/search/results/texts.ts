export const texts = {
  result: 'One result',
  results: '{count} results',
  noMatchingResults: 'No matching search results',
  searchPending: 'Searching for results...',
  searchError: 'Search has encountered an error.',
  tryAgain: 'Please try again.',
  inviteCoworkers: 'Only coworkers who have shared their location in their preferences will appear in the list.',
} as const
