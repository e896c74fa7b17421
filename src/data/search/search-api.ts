import { useUserInfo } from '../user/user-info-store'
import { AlgoliaSearchService } from './hosted/algolia-search-service'
import { OnPremSearchApi } from './on-prem-search-api'
import type { SearchBackEnd } from './search-back-end'

/** The search back end for this user; undefined until the user info has loaded. */
export function searchApi(): SearchBackEnd | undefined {
  const { onPremSearch } = useUserInfo()
  if (onPremSearch === null) return undefined
  return onPremSearch ? OnPremSearchApi : AlgoliaSearchService
}
