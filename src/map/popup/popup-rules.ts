import type { XY } from '../../base/records/common'
import { breakpoints } from '../../kit/breakpoints'

const normalize = (name: string) => name.replace(/[\s\d]/g, '').toLowerCase()

/** Compares names without case, white space and digits: "Kitchen 2" is similar to "KITCHEN". */
export const similarStrings = (a: string, b: string) => Boolean(a && b) && normalize(a) === normalize(b)

/** The heights at which the drawer rests. The middle one fits its content. */
export type DrawerStop = 'compacted' | 'middle' | 'expanded'

export type PopupSide = 'above' | 'below'

/** A point in the upper 65 % of the view opens its popup below it. Both arguments are in screen pixels. */
export const getPopupSide = (point: XY, view: XY): PopupSide => (point.y < 0.65 * view.y ? 'below' : 'above')

export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

/** The space in pixels that the map's controls take along each edge, in a window of this width. */
export function getPopupMargin(windowWidth: number): Box {
  // The search bar floats over the map and pushes the chips down. The floor picker is hidden while a popup is open.
  if (windowWidth < breakpoints.tiny) return { top: 132, left: 12, right: 68, bottom: 12 }
  if (windowWidth < breakpoints.small) return { top: 72, left: 64, right: 68, bottom: 12 }
  // The campus toggle is on the right. The emergency button is at the top, and in large windows on the left.
  if (windowWidth < 1280) return { top: 132, left: 72, right: 128, bottom: 12 }
  return { top: 72, left: 216, right: 128, bottom: 12 }
}

/**
 * How far the map must pan to bring `box` inside `bounds`. If `box` is too large, its top left corner stays visible.
 */
export function getPanOffset(box: Box, bounds: Box): XY {
  const overflow = (start: 'left' | 'top', end: 'right' | 'bottom') =>
    Math.min(Math.max(box[end] - bounds[end], 0), box[start] - bounds[start])
  return { x: overflow('left', 'right'), y: overflow('top', 'bottom') }
}
