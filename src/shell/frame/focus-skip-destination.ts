/** In order of preference: while directions are open, their "from" field takes the place of the search input. */
const searchFields = ['directions-search-input__from', 'auralo-search-input']

/** Focuses the target of a skip button. `destination` is an element id or "search". */
export function focusSkipDestination(destination: string) {
  const ids = destination === 'search' ? searchFields : [destination]
  ids
    .map(id => document.getElementById(id))
    .find(Boolean)
    ?.focus()
}
