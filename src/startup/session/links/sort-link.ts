import { pageAt, readAppLink, type AppLink } from '../../../base/app-links'
import type { AuthenticateLink } from '../sign-in/sign-in'

type Link =
  | { kind: 'intune'; email: string; clientId: string; clientSecret: string; tenantId: string }
  | { kind: 'authenticate'; link: AuthenticateLink }
  | ({ kind: 'screen' } & AppLink)
  | { kind: 'page'; url: string }

/** The lengths are bounded, since regex backtracking on a long link could block the app for minutes. */
const INTUNE =
  /^auralo:\/\/.*\/intune\?email=([^&#]{0,255})\?clientid=([^&#]{0,255})\?secretKey=([^&#]{0,255})\?tenantid=([^&#]*)/s

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Classifies a deep link. Returns undefined if the link is invalid or unsafe. */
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
  // Only http(s) is allowed: a scheme such as `javascript:` would run code.
  if (!page) return undefined
  const namesServer = !isOwnScheme || scheme !== undefined

  // The server decodes the path before routing it. Escapes are decoded singly, so that a malformed one hides nothing.
  const decodedPath = new URL(page.origin + page.pathname.replace(/%[\da-f]{2}/gi, decode)).pathname
  if (/^\/+authenticate(\/|$)/.test(decodedPath)) {
    const code = /^\/authenticate\/([^/]+)\/$/.exec(page.pathname)?.[1]
    // Any other authentication URL is rejected: opened as a page, it could replace the user's session.
    if (!code) return undefined
    const server = namesServer ? page.origin : undefined
    return { kind: 'authenticate', link: { server, code: decode(code), isOwnScheme } }
  }

  const screen = readAppLink(link, serviceDomain)
  if (screen) return { kind: 'screen', ...screen }
  // Without a `scheme` parameter the link would fail to load and be passed back to the app in a loop.
  if (!namesServer) return undefined
  return { kind: 'page', url: address }
}
