/** The address of a page; nothing for what could run code, and for what only the system can open. */
export function pageAt(address: string): URL | undefined {
  try {
    const url = new URL(address)
    return url.protocol === 'https:' || url.protocol === 'http:' ? url : undefined
  } catch {
    return undefined
  }
}

interface UrlParts {
  protocol: string
  host: string
  port?: string
  path?: string
  /** Without its "?". */
  search?: string
  /** Without its "#". */
  hash?: string
}

export const generateUrlFromStrings = ({ protocol, host, port, path = '/', search, hash }: UrlParts) =>
  `${protocol}://${host}${port ? `:${port}` : ''}${path}${search ? `?${search}` : ''}${hash ? `#${hash}` : ''}`

/** A link from the web page into the phone app; `scheme` tells the app how to reach this page's server. */
export function generateAuraloAppDeepLink(options: Partial<UrlParts> = {}) {
  const { protocol, hostname, port } = location
  const scheme = `scheme=${protocol.replace(':', '')}`
  const { search = '' } = options
  const isComplete = search.includes('scheme=')
  return generateUrlFromStrings({
    protocol: 'auralo',
    host: hostname,
    port,
    ...options,
    search: isComplete ? search : [scheme, search].filter(Boolean).join('&'),
  })
}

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
