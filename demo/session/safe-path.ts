const HERE = 'http://here.invalid'

/** The address to go on to after the sign-in: a path of this server, whatever somebody put into the link. */
export function safePath(wanted: unknown): string {
  if (typeof wanted !== 'string' || !URL.canParse(wanted, HERE)) return '/'
  const { origin, pathname, search, hash } = new URL(wanted, HERE)
  // "/.//elsewhere" is a path here, but would be another host once written out.
  return origin === HERE && !pathname.startsWith('//') ? pathname + search + hash : '/'
}
