import type { XY } from '../../../../base/records/common'

export const ZOOM = 1
export const TILE_SIZE = 512
/** Screen pixels per floor plan pixel. Floor plan coordinates are defined at zoom level 3. */
const SCALE = 2 ** (ZOOM - 3)

/** A floor plan point in screen pixels from the plan's top left corner. */
export const toScreen = ({ x, y }: XY): XY => ({ x: x * SCALE, y: y * SCALE })

/** In screen pixels. How far the view may reach beyond the plan, so that a pin at the plan's edge stays whole. */
const EDGE_MARGIN = 24

/**
 * The view's horizontal centre: as near to `x` as possible while the plan still fills the view. A narrower plan is
 * centred. `x`, `planWidth` and the result are in floor plan pixels, `viewWidth` is in screen pixels.
 */
export function keepPlanInView(x: number, planWidth: number, viewWidth: number) {
  const reach = Math.min((viewWidth / 2 - EDGE_MARGIN) / SCALE, planWidth / 2)
  return Math.min(Math.max(x, reach), planWidth - reach)
}

function indexesAlong(center: number, viewLength: number, planLength: number): number[] {
  const first = Math.max(0, Math.floor((center - viewLength / 2) / TILE_SIZE))
  const end = Math.ceil(Math.min(center + viewLength / 2, planLength) / TILE_SIZE)
  return Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index)
}

/**
 * The columns and rows of the plan's tiles that are in view. `center` and `planSize` are in floor plan pixels,
 * `viewSize` is in screen pixels.
 */
export function visibleTiles(center: XY, planSize: XY, viewSize: XY): XY[] {
  const along = (axis: 'x' | 'y') => indexesAlong(center[axis] * SCALE, viewSize[axis], planSize[axis] * SCALE)
  return along('y').flatMap(y => along('x').map(x => ({ x, y })))
}
