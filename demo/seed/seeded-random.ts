/** A deterministic pseudo-random number in [0, 1), hashed from the arguments. */
export function seededRandom(...keys: (string | number)[]): number {
  let mixed = 2166136261
  // The separator keeps the keys ('a', 'bc') and ('ab', 'c') apart.
  for (const char of keys.join('|')) mixed = Math.imul(mixed ^ char.charCodeAt(0), 16777619)
  mixed = Math.imul(mixed ^ (mixed >>> 15), 2246822507)
  // The unsigned shift removes the sign, so the quotient is at least 0 and below 1.
  return ((mixed ^ (mixed >>> 13)) >>> 0) / 2 ** 32
}

export const pick = <T>(list: readonly T[], ...keys: (string | number)[]): T =>
  list[Math.floor(seededRandom(...keys) * list.length)]!
