/** How much is left of something, such as seats or parking spaces. Each level is a class in `supply.css`. */
export type Supply = 'plenty' | 'some' | 'few'

/** Picks the level for up to 25, 75 or 100 percent. Undefined above 100 percent or if the percentage is NaN. */
function levelOf(part: number, total: number, levels: readonly Supply[]): Supply | undefined {
  const percent = (100 * part) / total
  return levels[[25, 75, 100].findIndex(limit => percent <= limit)]
}

export const supplyOfFree = (free: number, total: number) => levelOf(free, total, ['few', 'some', 'plenty'])

export const supplyOfTaken = (taken: number, total: number) => levelOf(taken, total, ['plenty', 'some', 'few'])
