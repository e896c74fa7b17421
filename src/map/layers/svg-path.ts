/** The SVG path of closed rings, each a list of [x, y] points. */
export const toSvgPath = (rings: readonly (readonly (readonly number[])[])[]): string =>
  rings.map(ring => `M${ring.map(([x, y]) => `${x} ${y}`).join('L')}Z`).join('')
