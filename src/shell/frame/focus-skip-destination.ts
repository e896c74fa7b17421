/** While a route is planned its first field is the way into the search. */
const searchFields = ['directions-search-input__from', 'auralo-search-input']

/** Where the skip buttons lead: an element's id, or "search". */
export function focusSkipDestination(destination: string) {
  const ids = destination === 'search' ? searchFields : [destination]
  ids
    .map(id => document.getElementById(id))
    .find(Boolean)
    ?.focus()
}
