/** How much is left of something, such as seats or parking spaces. Each level is a class in `supply.css`. */
export type Supply = 'plenty' | 'some' | 'few'

/** Picks one of three levels for a share of at most 25, 75 or 100 percent. Other shares have no level. */
function levelOf(part: number, total: number, levels: readonly Supply[]): Supply | undefined {
  const percent = (100 * part) / total
  return levels[[25, 75, 100].findIndex(limit => percent <= limit)]
}

export const supplyOfFree = (free: number, total: number) => levelOf(free, total, ['few', 'some', 'plenty'])

export const supplyOfTaken = (taken: number, total: number) => levelOf(taken, total, ['plenty', 'some', 'few'])
