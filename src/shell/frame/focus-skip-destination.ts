/** The search field of the page stands elsewhere while a route is planned. */
const searchField = () =>
  location.pathname === '/app/location/directions' ? 'directions-search-input__from' : 'auralo-search-input'

/** Where the skip buttons lead: an element's id, or "search". */
export function focusSkipDestination(destination: string) {
  document.getElementById(destination === 'search' ? searchField() : destination)?.focus()
}
