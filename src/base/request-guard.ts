/**
 * Numbers the questions of one kind. A question's own function tells whether it is still the newest:
 * the answer to an older one settles its caller and changes nothing.
 */
export function createRequestGuard(): () => () => boolean {
  let newest = 0
  return () => {
    const mine = ++newest
    return () => mine === newest
  }
}
