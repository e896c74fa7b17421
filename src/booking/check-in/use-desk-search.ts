import { useService } from '../../base/services'

/** Returns a function that opens the map with the search for desks, in place of the current page. */
export function useDeskSearch() {
  const router = useService('router')
  return () => router.go('app.location', { q: true, filter: 'desks' }, { location: 'replace', inherit: false })
}
