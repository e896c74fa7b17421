import { pageAt } from '../../../base/app-links'

/** What the pages of the sign-in depend on and what no page may change. */
export interface SignInFacts {
  platform: string
  appVersion: string
  /** The server that the app was built for. */
  initialServer: string
  /** The maker's domain. */
  serviceDomain: string
  /** What a device manager imposes. */
  managedServer?: string
  managedEmail?: string
}

const isOn = (address: string, server: string) => {
  const page = pageAt(address)
  return page !== undefined && page.origin === pageAt(server)?.origin
}

export const isLoginPage = (address: string, server: string) =>
  isOn(address, server) && /^\/+login(\/|$)/.test(new URL(address).pathname)

/** The server shows it to nobody but its users. */
export const isRootPage = (address: string, server: string) =>
  isOn(address, server) && /^https?:\/\/[^/]+\/$/.test(address)

/** Without TLS, whoever owns the network between could play any host of the domain. */
export const isOnDomain = (address: string, domain: string) =>
  domain !== '' && /^https:/i.test(address) && Boolean(pageAt(address)?.hostname.endsWith(`.${domain}`))

/** A page of our own servers, which needs no toolbar around it. */
export function isLocal(address: string, server: string, { initialServer, serviceDomain }: SignInFacts) {
  if (address.includes('showAuraloBrowserToolbar')) return false
  if (isOn(address, server) || isOn(address, initialServer)) return true
  return isOnDomain(address, serviceDomain) && new URL(address).pathname.startsWith('/login/')
}

function withQuery(address: string, query: string) {
  const [, page = '', before = '', fragment = ''] = /^([^?#]*)(\?[^#]*)?(#.*)?$/s.exec(address) ?? []
  return `${page}${before.length > 1 ? `${before}&` : '?'}${query}${fragment}`
}

/** Takes one parameter out of a query, and the "?" with the last one. */
const withoutParameter = (address: string, name: string) =>
  address.replace(new RegExp(`([?&])${name}(=[^&#]*)?(&|(?=#|$))`), (_all, before: string, _value, after: string) =>
    after ? before : '',
  )

/** Tells the server's pages which app shows them; of two parameters of one name the later one counts. */
export const withClient = (address: string, { platform, appVersion }: SignInFacts) =>
  withQuery(address, `client=${platform}&appVersion=${appVersion}`)

export const knowsClient = (address: string) => address.includes('client=') && address.includes('appVersion=')

export const withManagedEmail = (address: string, email: string) =>
  withQuery(withoutParameter(address, 'app_config_email'), `app_config_email=${encodeURIComponent(email)}`)

const NEW_SERVER = 'auraloAppNewServerUrl'

/** A login page may lead to the server where the user belongs: its origin, and the page to open there. */
export function newServerOf(address: string) {
  const url = address.includes(`?${NEW_SERVER}`) ? pageAt(address) : undefined
  return url && { server: url.origin, page: `/login/${withoutParameter(url.search, NEW_SERVER)}#welcome` }
}

/** A page that refuses to be shown inside an app, handed over by the one before. */
export function outsidePageOf(address: string): string | undefined {
  if (!address.includes('http://visitoauthurl')) return undefined
  try {
    return pageAt(decodeURIComponent(address.slice(address.indexOf('url=') + 4)))?.href
  } catch {
    return undefined
  }
}

/** The option text of the browser in which somebody signs in. */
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
