export const isPage = ({ protocol }: URL) => protocol === 'https:' || protocol === 'http:'

/** Parses an http(s) URL. Returns undefined for invalid URLs and other schemes, such as `javascript:` or `tel:`. */
export function pageAt(address: string): URL | undefined {
  try {
    const url = new URL(address)
    return isPage(url) ? url : undefined
  } catch {
    return undefined
  }
}

/** A link from the web page into the phone app; `scheme` tells the app how to reach this page's server. */
export const generateAuraloAppDeepLink = (path: string) =>
  `auralo://${location.host}${path}?scheme=${location.protocol.replace(':', '')}`

/** The in-app target of a deep link. */
export interface AppLink {
  path: string
  /** Without its "?". */
  query: string
  hash: string
}

const APP_LINK = /^(?:auralo|https?):\/\/([^/?#@\\\s]+)(\/app\/[^?]*?)?\/?(?:\?([^#]*))?(?:#(.*))?$/is

/** Parses a deep link to one of the app's screens. Returns undefined unless the host is under `serviceDomain`. */
export function readAppLink(url: string, serviceDomain: string): AppLink | undefined {
  const [, host = '', path = '/app/location', query = '', hash = ''] = APP_LINK.exec(url) ?? []
  const isOurs = serviceDomain !== '' && host.replace(/:\d+$/, '').toLowerCase().endsWith(`.${serviceDomain}`)
  return isOurs ? { path, query, hash } : undefined
}
