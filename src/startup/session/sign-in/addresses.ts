import { pageAt } from '../../../base/app-links'

/** Read-only configuration of the sign-in flow. No loaded page can change it. */
export interface SignInFacts {
  platform: string
  appVersion: string
  /** The server that the app was built for. */
  initialServer: string
  /** The domain of Auralo's own servers. */
  serviceDomain: string
  /** The server and email set by mobile device management. */
  managedServer?: string
  managedEmail?: string
}

const isOn = (address: string, server: string) => {
  const page = pageAt(address)
  return page !== undefined && page.origin === pageAt(server)?.origin
}

/** The page's path below the server's address, which may have a path of its own. Empty for a page elsewhere. */
function pathOnServer(address: string, server: string) {
  if (!isOn(address, server)) return ''
  const base = new URL(server).pathname.replace(/\/$/, '')
  const { pathname } = new URL(address)
  return pathname.startsWith(`${base}/`) ? pathname.slice(base.length) : ''
}

export const isLoginPage = (address: string, server: string) => /^\/+login(\/|$)/.test(pathOnServer(address, server))

/** The server only serves its root page to signed-in users, so reaching it means that sign-in succeeded. */
export const isRootPage = (address: string, server: string) =>
  pathOnServer(address, server) === '/' && /^[^?#]*\/$/.test(address)

/** Requires https: without TLS, a network attacker could impersonate any host of the domain. */
export const isOnDomain = (address: string, domain: string) =>
  domain !== '' && /^https:/i.test(address) && Boolean(pageAt(address)?.hostname.endsWith(`.${domain}`))

export const isOwnServer = (address: string, server: string, facts: SignInFacts) =>
  [server, facts.initialServer, facts.managedServer].some(own => own && isOn(address, own)) ||
  isOnDomain(address, facts.serviceDomain)

/** Whether the page is part of the app, and is therefore shown without a browser toolbar. */
export function isLocal(address: string, server: string, { initialServer, serviceDomain }: SignInFacts) {
  if (address.includes('showAuraloBrowserToolbar')) return false
  if (isOn(address, server) || isOn(address, initialServer)) return true
  return isOnDomain(address, serviceDomain) && new URL(address).pathname.startsWith('/login/')
}

function withQuery(address: string, query: string) {
  const [, page = '', before = '', fragment = ''] = /^([^?#]*)(\?[^#]*)?(#.*)?$/s.exec(address) ?? []
  return `${page}${before.length > 1 ? `${before}&` : '?'}${query}${fragment}`
}

/** Removes a query parameter, and also the "?" if no other parameter remains. */
const withoutParameter = (address: string, name: string) =>
  address.replace(new RegExp(`([?&])${name}(=[^&#]*)?(&|(?=#|$))`), (_all, before: string, _value, after: string) =>
    after ? before : '',
  )

/** Appends the app's platform and version to a URL. If they are already present, the server uses the last values. */
export const withClient = (address: string, { platform, appVersion }: SignInFacts) =>
  withQuery(address, `client=${platform}&appVersion=${appVersion}`)

export const hasClientParams = (address: string) => address.includes('client=') && address.includes('appVersion=')

export const withManagedEmail = (address: string, email: string) =>
  withQuery(withoutParameter(address, 'app_config_email'), `app_config_email=${encodeURIComponent(email)}`)

const NEW_SERVER = 'auraloAppNewServerUrl'

/** Parses a login redirect to the user's own server. Returns that server's origin and the page to open there. */
export function newServerOf(address: string) {
  const url = address.includes(`?${NEW_SERVER}`) ? pageAt(address) : undefined
  return url && { server: url.origin, page: `/login/${withoutParameter(url.search, NEW_SERVER)}#welcome` }
}

/** Extracts the target of a `visitoauthurl` redirect: a page that cannot be shown in the in-app browser. */
export function outsidePageOf(address: string): string | undefined {
  if (!address.includes('http://visitoauthurl')) return undefined
  try {
    return pageAt(decodeURIComponent(address.slice(address.indexOf('url=') + 4)))?.href
  } catch {
    return undefined
  }
}

/** Builds the options string of the in-app browser for sign-in. */
export function browserOptions(address: string, server: string, isManaged: boolean, facts: SignInFacts) {
  const local = isLocal(address, server, facts)
  const yesNo = (value: boolean) => (value ? 'yes' : 'no')
  return Object.entries({
    clearsessioncache: yesNo(!local || isLoginPage(address, server)),
    zoom: 'no',
    hidden: yesNo(isManaged),
    disallowoverscroll: 'yes',
    closebuttoncaption: isManaged ? ' ' : 'Start Over',
    footer: yesNo(isManaged),
    hidenavigationbuttons: yesNo(isManaged),
    transitionstyle: 'crossdissolve',
    location: 'no',
    mediaPlaybackRequiresUserAction: 'yes',
    toolbar: yesNo(!local),
  })
    .map(([name, value]) => `${name}=${value}`)
    .join(',')
}
