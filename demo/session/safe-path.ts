const HERE = 'http://here.invalid'

/** Reduces the post-login redirect target to a path on this server, to prevent open redirects. Falls back to "/". */
export function safePath(wanted: unknown): string {
  if (typeof wanted !== 'string' || !URL.canParse(wanted, HERE)) return '/'
  const { origin, pathname, search, hash } = new URL(wanted, HERE)
  // "/.//elsewhere" normalizes to "//elsewhere", which a browser would treat as another host.
  return origin === HERE && !pathname.startsWith('//') ? pathname + search + hash : '/'
}
