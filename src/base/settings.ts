/** Settings that the server injects into the HTML page. Absent when the phone app loads its bundled page. */
interface PageContext {
  firstPageAfterAuth?: boolean
  iosAppUrl?: string
  androidAppUrl?: string
  faqUrl?: string
  assistantUrl?: string
  supportEmail?: string
  corporateSiteDomain?: string
  searchIndexURL?: string
  analyticsURL?: string
  identityPlatform?: string
  /** Set only when the phone build runs in a desktop browser with a fake phone. */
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

/** The UI hides a control whose setting is empty. */
export const settings = {
  appVersion: isMobileApp ? '2.202' : '',
  appBuild: isMobileApp ? '2306' : '',
  /** The server API version that this app uses. */
  apiVersion: globalThis.auraloApiVersion ?? 1,
  /** Empty on the web, where requests go to the page's own origin. */
  initialServerURL: isMobileApp ? build.VITE_SERVER_URL || (page.initialServerURL ?? '') : '',
  /** Host name of the vendor's staging server. A stored server URL that points to it is discarded. */
  stagingHost: build.VITE_STAGING_HOST ?? '',
  /** True on the first page load after a sign-in. */
  firstPageAfterAuth: page.firstPageAfterAuth ?? false,
  /** The app's store listings. */
  iosAppUrl: page.iosAppUrl ?? '',
  androidAppUrl: page.androidAppUrl ?? '',
  faqUrl: page.faqUrl ?? build.VITE_FAQ_URL ?? '',
  /** The help article on whether a desk is kept while its user is away. */
  deskHelpUrl: build.VITE_DESK_HELP_URL ?? '',
  /** The web page of the chat assistant. */
  assistantUrl: page.assistantUrl ?? build.VITE_ASSISTANT_URL ?? '',
  /** The store listings of Microsoft Edge, in which the phone app opens the assistant. */
  edgeIosUrl: build.VITE_EDGE_IOS_URL ?? 'https://apps.apple.com/app/id1288723196',
  edgeAndroidUrl: build.VITE_EDGE_ANDROID_URL ?? 'https://play.google.com/store/apps/details?id=com.microsoft.emmx',
  supportEmail: page.supportEmail ?? build.VITE_SUPPORT_EMAIL ?? '',
  /** When empty, no analytics events are sent. */
  analyticsURL: page.analyticsURL ?? build.VITE_ANALYTICS_URL ?? '',
  ravenPublicDSN: globalThis.auraloRavenPublicDSN ?? '',
  /** Base URL of the OAuth provider where users grant access to their calendar. */
  identityPlatform: page.identityPlatform ?? build.VITE_IDENTITY_PLATFORM ?? 'https://login.microsoftonline.com',
  corporateSiteDomain: page.corporateSiteDomain ?? build.VITE_CORPORATE_SITE_DOMAIN ?? '',
  /** URL of the hosted search index, for companies that do not use the building server's search. */
  searchIndexURL: page.searchIndexURL ?? build.VITE_SEARCH_INDEX_URL ?? 'https://{appId}-dsn.algolia.net',
  /** Short names of buildings that change their temperature only a little and slowly. */
  highEfficiencyBuildings: (build.VITE_HIGH_EFFICIENCY_BUILDINGS ?? '').split(',').filter(Boolean),
} as const

/** The address of a file under `static/`: `staticUrl('img/people.svg')`. */
export const staticUrl = (path: string) => `${build.BASE_URL.replace(/\/$/, '')}/${path}`
