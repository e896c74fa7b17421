export const isPage = ({ protocol }: URL) => protocol === 'https:' || protocol === 'http:'

/** The address of a page; nothing for what could run code, and for what only the system can open. */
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

/** Where a link leads within the app. */
export interface AppLink {
  path: string
  /** Without its "?". */
  query: string
  hash: string
}

const APP_LINK = /^(?:auralo|https?):\/\/([^/?#@\\\s]+)(\/app\/[^?]*?)?\/?(?:\?([^#]*))?(?:#(.*))?$/is

/** Reads a link to one of the app's own screens; only the service's own hosts have such links. */
export function readAppLink(url: string, serviceDomain: string): AppLink | undefined {
  const [, host = '', path = '/app/location', query = '', hash = ''] = APP_LINK.exec(url) ?? []
  const isOurs = serviceDomain !== '' && host.replace(/:\d+$/, '').toLowerCase().endsWith(`.${serviceDomain}`)
  return isOurs ? { path, query, hash } : undefined
}
