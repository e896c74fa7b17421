import { pageAt, readAppLink, type AppLink } from '../../../base/app-links'
import type { AuthenticateLink } from '../sign-in/sign-in'

type Link =
  | { kind: 'intune'; email: string; clientId: string; clientSecret: string; tenantId: string }
  | { kind: 'authenticate'; link: AuthenticateLink }
  | ({ kind: 'screen' } & AppLink)
  | { kind: 'page'; url: string }

/** Without a limit, a long link could keep the app busy for minutes. */
const INTUNE =
  /^auralo:\/\/.*\/intune\?email=([^&#]{0,255})\?clientid=([^&#]{0,255})\?secretKey=([^&#]{0,255})\?tenantid=([^&#]*)/s

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Where a link leads with which the system opens the app; nothing where it must not lead anywhere. */
export function sortLink(link: string, serviceDomain: string): Link | undefined {
  const intune = INTUNE.exec(link)
  if (intune) {
    const [, email = '', clientId = '', clientSecret = '', tenantId = ''] = intune
    return { kind: 'intune', email: decode(email), clientId, clientSecret, tenantId }
  }

  const isOwnScheme = /^auralo:/i.test(link)
  const scheme = isOwnScheme ? /[?&]scheme=([^&#]*)/.exec(link)?.[1] : undefined
  const address = isOwnScheme ? link.replace(/^auralo/i, scheme ?? 'https') : link
  const page = pageAt(address)
  // With another scheme the app would run what is no page.
  if (!page) return undefined
  const namesServer = !isOwnScheme || scheme !== undefined

  if (/^\/+authenticate(\/|$)/.test(page.pathname)) {
    const code = /^\/authenticate\/([^/]+)\/$/.exec(page.pathname)?.[1]
    // Shown as a page, any other form could sign in somebody else in place of the user.
    if (!code) return undefined
    const server = namesServer ? page.origin : undefined
    return { kind: 'authenticate', link: { server, code: decode(code), isOwnScheme } }
  }

  const screen = readAppLink(link, serviceDomain)
  if (screen) return { kind: 'screen', ...screen }
  // It would fail to load and come back, for ever.
  if (!namesServer) return undefined
  return { kind: 'page', url: address }
}
