/** Removes duplicate and trailing slashes. */
const normalizePath = (path: string) => path.replace(/\/{2,}/g, '/').replace(/(.)\/$/, '$1')

const matchesGlob = (pattern: string, text: string) =>
  new RegExp(`^${pattern.replace(/[.*+?^${}()|[\]\\]/g, char => (char === '*' ? '.*' : `\\${char}`))}$`, 's').test(text)

/** Whether a URL matches a pattern with "*" wildcards. The query is compared only if the pattern has one. */
export function matchesUrl(pattern: string, url: string): boolean {
  const [path = '', query = ''] = url.split(/\?(.*)/s)
  const [wantedPath = '', wantedQuery] = pattern.split(/\?(.*)/s)
  return (
    matchesGlob(normalizePath(wantedPath), normalizePath(path)) &&
    (wantedQuery === undefined || matchesGlob(wantedQuery, query))
  )
}
