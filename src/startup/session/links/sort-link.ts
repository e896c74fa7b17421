import { readAppLink, type AppLink } from '../../../base/app-links'
import type { AuthenticateLink } from '../sign-in/sign-in-flow'

type Link =
  | { kind: 'intune'; email: string; clientId: string; clientSecret: string; tenantId: string }
  | { kind: 'authenticate'; link: AuthenticateLink }
  | ({ kind: 'screen' } & AppLink)
  | { kind: 'page'; url: string }

const INTUNE = /^auralo:\/\/.*\/intune\?email=([^&#]*)\?clientid=([^&#]*)\?secretKey=([^&#]*)\?tenantid=([^&#]*)/s
const AUTHENTICATE = /^(auralo|https?):\/\/([^/?#@\\\s]+)\/authenticate\/([^/?#]+)\/(?:\?scheme=([^&#]*))?/i
const isScheme = (text: string | undefined) => text === 'http' || text === 'https'

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Where a link leads with which the system opens the app; nothing where it must not lead anywhere. */
export function sortLink(url: string, serviceDomain: string): Link | undefined {
  const intune = INTUNE.exec(url)
  if (intune) {
    const [, email = '', clientId = '', clientSecret = '', tenantId = ''] = intune
    return { kind: 'intune', email: decode(email), clientId, clientSecret, tenantId }
  }

  const [, scheme = '', host = '', code, told] = AUTHENTICATE.exec(url) ?? []
  if (code !== undefined) {
    const isOwnScheme = scheme.toLowerCase() === 'auralo'
    const server = isOwnScheme ? told : scheme.toLowerCase()
    // Without a scheme it is for the present server; any other could make the app run what is no page.
    if (server !== undefined && !isScheme(server)) return undefined
    return {
      kind: 'authenticate',
      link: { host, code: decode(code), isOwnScheme, ...(server ? { scheme: server } : {}) },
    }
  }

  const screen = readAppLink(url, serviceDomain)
  if (screen) return { kind: 'screen', ...screen }

  if (!url.startsWith('auralo://')) return { kind: 'page', url }
  const pageScheme = /[?&]scheme=([^&#]*)/.exec(url)?.[1]
  return isScheme(pageScheme) ? { kind: 'page', url: url.replace('auralo', pageScheme!) } : undefined
}
