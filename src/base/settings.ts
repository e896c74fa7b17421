/** What the server writes into the page that it serves; a page from the phone's own package has none of it. */
interface PageContext {
  firstPageAfterAuth?: boolean
  iosAppUrl?: string
  androidAppUrl?: string
  faqUrl?: string
  supportEmail?: string
  corporateSiteDomain?: string
  searchIndexURL?: string
  analyticsURL?: string
  identityPlatform?: string
  /** Only where a desktop browser plays the phone. */
  initialServerURL?: string
}

declare global {
  var pageContext: PageContext | undefined
  var auraloApiVersion: number | undefined
  /** Where the web page sends its error reports. */
  var auraloRavenPublicDSN: string | undefined
}

const page = globalThis.pageContext ?? {}
const build = import.meta.env

/** The phone app and the web page are two builds of the same source. */
export const isMobileApp = build.MODE === 'phone'

/** A control whose setting is empty is not shown. */
export const settings = {
  appVersion: isMobileApp ? '2.202' : '',
  appBuild: isMobileApp ? '2306' : '',
  /** The version of the server's interface that this app speaks. */
  apiVersion: globalThis.auraloApiVersion ?? 1,
  /** Empty on the web: the page's own server. */
  initialServerURL: isMobileApp ? build.VITE_SERVER_URL || (page.initialServerURL ?? '') : '',
  /** Host name of the maker's staging server, which no stored address may keep pointing at. */
  stagingHost: build.VITE_STAGING_HOST ?? '',
  /** The server shows this page right after a sign-in. */
  firstPageAfterAuth: page.firstPageAfterAuth ?? false,
  /** The app's pages in the phones' shops. */
  iosAppUrl: page.iosAppUrl ?? '',
  androidAppUrl: page.androidAppUrl ?? '',
  faqUrl: page.faqUrl ?? build.VITE_FAQ_URL ?? '',
  supportEmail: page.supportEmail ?? build.VITE_SUPPORT_EMAIL ?? '',
  /** The analytics service's address; without it nothing is sent there. */
  analyticsURL: page.analyticsURL ?? build.VITE_ANALYTICS_URL ?? '',
  ravenPublicDSN: globalThis.auraloRavenPublicDSN ?? '',
  /** Where people sign in to their own calendar. */
  identityPlatform: page.identityPlatform ?? build.VITE_IDENTITY_PLATFORM ?? 'https://login.microsoftonline.com',
  corporateSiteDomain: page.corporateSiteDomain ?? build.VITE_CORPORATE_SITE_DOMAIN ?? '',
  /** Where those companies search that do not use their building's server. */
  searchIndexURL: page.searchIndexURL ?? build.VITE_SEARCH_INDEX_URL ?? 'https://{appId}-dsn.algolia.net',
  /** Short names of buildings that change their temperature only a little and slowly. */
  highEfficiencyBuildings: (build.VITE_HIGH_EFFICIENCY_BUILDINGS ?? '').split(',').filter(Boolean),
} as const

/** The address of a file under `static/`: `staticUrl('img/people.svg')`. */
export const staticUrl = (path: string) => `${build.BASE_URL.replace(/\/$/, '')}/${path}`
