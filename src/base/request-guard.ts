/**
 * Guards against stale responses. Call the returned function when a request begins; it returns a check that stays true
 * until a newer request begins. Callers apply a response only while the check is true.
 */
export function createRequestGuard(): () => () => boolean {
  let newest = 0
  return () => {
    const requestId = ++newest
    return () => requestId === newest
  }
}
