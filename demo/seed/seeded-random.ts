/** A number from 0 up to 1 that looks random and is always the same for the same things. */
export function seededRandom(...things: (string | number)[]): number {
  let mixed = 2166136261
  for (const sign of things.join('|')) mixed = Math.imul(mixed ^ sign.charCodeAt(0), 16777619)
  mixed = Math.imul(mixed ^ (mixed >>> 15), 2246822507)
  return ((mixed ^ (mixed >>> 13)) >>> 0) / 2 ** 32
}

export const pick = <T>(list: readonly T[], ...things: (string | number)[]): T =>
  list[Math.floor(seededRandom(...things) * list.length)]!
