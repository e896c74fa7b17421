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
