/** Doubled slashes and one at the end make no difference. */
const plain = (path: string) => path.replace(/\/{2,}/g, '/').replace(/(.)\/$/, '$1')

const same = (pattern: string, text: string) =>
  new RegExp(`^${pattern.replace(/[.*+?^${}()|[\]\\]/g, sign => (sign === '*' ? '.*' : `\\${sign}`))}$`, 's').test(text)

/** Whether an address fits a pattern in which "*" stands for anything. The query counts only if the pattern has one. */
export function fits(pattern: string, url: string): boolean {
  const [path = '', query = ''] = url.split(/\?(.*)/s)
  const [wantedPath = '', wantedQuery] = pattern.split(/\?(.*)/s)
  return same(plain(wantedPath), plain(path)) && (wantedQuery === undefined || same(wantedQuery, query))
}
