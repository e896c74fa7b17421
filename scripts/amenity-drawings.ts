/*
 * Builds the SVG markup of the amenity icons that are composed or drawn by hand. Helpers scale,
 * turn and join drawings, each given as a Tabler icon name or as markup, and return markup that
 * can go into another helper. Icon files are read while this module loads, because the constants
 * call the helpers at once; a wrong icon name therefore fails on import. Later parts of a joined
 * string are painted over earlier ones.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** An icon on a 24 x 24 grid: either the name of a Tabler icon or SVG markup. */
export type Drawing = string

/**
 * The line width that a scaled drawing should end up with. For a scale of 0.5, small sets a width
 * of 4, which is then drawn as 2.
 */
const STROKE = 2
const path = (d: string): Drawing => `<path d="${d}"/>`
/**
 * The shape's own stroke-width wins over that of a surrounding group, so small does not keep this
 * outline at the same width.
 */
const filled = (d: string): Drawing => `<path d="${d}" fill="#fff" stroke-width="1"/>`

/**
 * Markup is told from an icon name by its leading "<", so results of other helpers pass through
 * unchanged.
 */
export function draw(drawing: Drawing): string {
  if (drawing.startsWith('<')) return drawing
  const file = join(import.meta.dirname, `../node_modules/@tabler/icons/icons/outline/${drawing}.svg`)
  // Takes the path elements without the svg element around them, so that the surrounding drawing
  // sets colour and stroke. A path is found only if d is its first attribute.
  return readFileSync(file, 'utf8')
    .match(/<path d=.*\/>/g)!
    .join('')
}

/** Scales and moves a drawing while keeping its stroke width. */
const small = (drawing: Drawing, scale: number, x: number, y: number): Drawing =>
  `<g transform="translate(${x} ${y}) scale(${scale})" stroke-width="${+(STROKE / scale).toFixed(2)}">${draw(drawing)}</g>`

/**
 * At 0.66 a drawing is 15.84 wide: the left one covers -4 to 11.84, the right one starts at 12.2,
 * so they do not overlap. Their outer edges reach past the grid.
 */
export const beside = (left: Drawing, right: Drawing) => small(left, 0.66, -4, 4) + small(right, 0.66, 12.2, 4)
/**
 * The mark is 12 units wide and covers the lower right corner from (13.5, 12.5), painted over the
 * drawing. If the drawing already contains scaled groups, their lines get thinner by the factor
 * 0.8.
 */
export const marked = (drawing: Drawing, mark: Drawing) => small(drawing, 0.8, -1.5, -1) + small(mark, 0.5, 13.5, 12.5)
/**
 * Turns around the centre of the grid, clockwise for positive degrees.
 */
export const turned = (drawing: Drawing, degrees: number) =>
  `<g transform="rotate(${degrees} 12 12)">${draw(drawing)}</g>`

const letterP = path('M8 20V4h5a4.5 4.5 0 0 1 0 9H8')
/**
 * The scaled letter reaches from about 0.6 to 6.5, just left of the vehicle, whose box starts at
 * 7.2.
 */
export const parking = (vehicle: Drawing) => small(letterP, 0.62, -4.4, 4.6) + small(vehicle, 0.72, 7.2, 3.4)
/**
 * The load's box, 13.44 units wide, fits inside the cabin, which spans 4 to 20 across and 8 to 22
 * down.
 */
export const lift = (load: Drawing) => path('M4 8h16v14H4zM6 4.5l2-2 2 2M14 2.5l2 2 2-2') + small(load, 0.56, 5.3, 8.3)

/** Custom drawings for icons that Tabler does not have. */
export const assemblyPoint =
  small('users-group', 0.6, 4.8, 4.8) +
  path('M1.5 1.5l4 4M5.5 2v3.5H2M22.5 1.5l-4 4M18.5 2v3.5H22M1.5 22.5l4-4M5.5 22v-3.5H2M22.5 22.5l-4-4M18.5 22v-3.5H22')
/**
 * An arc such as "a1.5 1.5 0 1 0 .01 0" draws a circle. It ends 0.01 beside its start, because an
 * arc that ends exactly where it starts is not drawn.
 */
export const auditorium = path(
  'M4 2.5h16V11H4zM5 14.5a1.5 1.5 0 1 0 .01 0M12 14.5a1.5 1.5 0 1 0 .01 0M19 14.5a1.5 1.5 0 1 0 .01 0M2 22a3 3 0 0 1 6 0M9 22a3 3 0 0 1 6 0M16 22a3 3 0 0 1 6 0',
)
export const auraloMark =
  '<g stroke="none"><rect x="8" y="4" width="13" height="4.6" rx="2.3" fill="#ef5a2c"/><rect x="3" y="9.7" width="18" height="4.6" rx="2.3" fill="#fff"/><rect x="3" y="15.4" width="13" height="4.6" rx="2.3" fill="#6ac7c4"/></g>'
export const baby = small('mood-kid', 0.74, 3.1, -2.2) + path('M2 18h20M5 18v4M19 18v4')
export const bicycle = path(
  'M5.5 12.5a4 4 0 1 0 .01 0M18.5 12.5a4 4 0 1 0 .01 0M5.5 16.5l4-8h6.5l2.5 8M9 9l3.5 7.5 3.5-8M5.5 16.5h7M7.5 6h3.5M16 8.5V5h2.5',
)
export const bikeAtDesk = path(
  'M11 3h11M20 3v18M5.5 3.5a1.8 1.8 0 1 0 .01 0M6 9l5 1 3-3M6 9l-1 5 5 1v5M4 14H2.5M10 17.5a3 3 0 1 0 .01 0M3 21h5',
)
export const booth = path('M3 6v13M3 13.5h5V19M21 6v13M21 13.5h-5V19M9 10h6M12 10v9')
export const broom = path('M20 3l-7.5 8.5M9 10l5.5 5M9 10c-3 1-5 3-6 6l7 5c3-1 4.5-3 4.5-6M7 18.5l1.5-2.5')
export const carCarrier =
  small('car', 0.5, 0.8, 0.8) +
  path('M1 14.5h14M15.5 7h3.5l3.5 5v5.5h-2M15.5 7v10.5M9 17.5h6M1 14.5v3h2M6 16a2 2 0 1 0 .01 0M18 16a2 2 0 1 0 .01 0')
export const carWash = small('car', 0.95, 0.6, 4) + path('M7 2v2M12 1v2M17 2v2')
export const carStack = path('M3 9l9-6 9 6v12H3z') + small(letterP, 0.5, 6, 8.5)
export const cashMachine = path('M3 4h18M5 4v3h14V4M7 7v12h10V7M12 11a2 2 0 1 0 .01 0M9.5 9.5v.01M14.5 16.5v.01')
export const cellar = path('M2 9l10-7 10 7') + small('stairs-down', 0.75, 3, 7)
/**
 * The colour bars overlap by 0.3 so that no gap shows between them, and they come before the
 * printer so that its lines stay on top.
 */
export const colorPrinter =
  '<path d="M8 14h3v6H8z" fill="#ef5a2c" stroke="none"/><path d="M10.7 14h2.6v6h-2.6z" fill="#ffe3a8" stroke="none"/><path d="M13 14h3v6h-3z" fill="#6ac7c4" stroke="none"/>' +
  draw('printer')
export const cross = filled('M9.5 3h5v6.5H21v5h-6.5V21h-5v-6.5H3v-5h6.5z')
export const cycleLane = small('bike', 0.9, 1.2, -2) + path('M2 21h4M10 21h4M18 21h4')
export const defibrillator = small('heart', 1.2, -2.4, -2.2) + filled('M12.8 7.8l-3.9 4.9h2.7l-.5 3.9 3.9-4.9h-2.7z')
export const emergencyExit = small('run', 0.95, -3, 1) + path('M12 3h9v18h-5')
export const emergencyPhone = small('phone', 0.85, -1, 3.5) + path('M19 3v5M19 11.5v.01')
export const guidingStrips = small('blind', 0.85, 1.8, -1.5) + path('M2 20h20M2 23h20')
export const hardHat = path('M4 17v-2a8 8 0 0 1 16 0v2M2.5 17h19M10 7.3V12M14 7.3V12')
export const highVoltage = path('M12 3l10 17H2zM13 9l-2.5 4h3L11 17')
export const hoseReel = path('M10 4a7 7 0 1 0 .01 0M10 8a3 3 0 1 0 .01 0M17 11v5a2.5 2.5 0 0 0 5 0v-2')
/**
 * A line of length .01 shows as a dot if the line caps are round.
 */
export const letterI = path('M12 4.5v.01M10 10h2.5v9M9.5 19h6')
export const locker = path('M7 3h10v17H7zM10 6.5h4M10 9.5h4M14 13v2M8.5 20v1.5M15.5 20v1.5')
export const lockers = path('M4 3h16v17H4zM12 3v17M7 7h2M15 7h2M7 10h2M15 10h2M9 14v1M17 14v1M6 20v1.5M18 20v1.5')
export const meeting = path(
  'M12 4a2 2 0 1 0 .01 0M5.5 6a1.7 1.7 0 1 0 .01 0M18.5 6a1.7 1.7 0 1 0 .01 0M2 15h20M5 15v5M19 15v5M8.5 15v-1a3.5 3.5 0 0 1 7 0v1M3 15v-1a2.5 2.5 0 0 1 3-2.3M21 15v-1a2.5 2.5 0 0 0-3-2.3',
)
export const metro = path(
  'M7 3h10a2 2 0 0 1 2 2v10a3 3 0 0 1-3 3H8a3 3 0 0 1-3-3V5a2 2 0 0 1 2-2zM5 11h14M8.5 14.5v.01M15.5 14.5v.01M8 18l-2 3M16 18l2 3',
)
export const movingWalkway = small('walk', 0.85, 1.8, -2.5) + path('M3 18.5h18M3 22h12M12.5 20l2.5 2-2.5 2')
export const paintingOnWall = path('M8 7l4-4 4 4M4 7h16v13H4zM4 17l5-5 4 4 2-2 5 4M15 10.5v.01')
export const parkedBicycle = bicycle + path('M2 22.5h20')
export const receptionBell = path('M4 17a8 8 0 0 1 16 0zM3 20.5h18M12 9V6.5M10 6h4')
export const sharedCar = small('car', 0.74, 3.1, -1) + small('arrows-exchange', 0.74, 3.1, 9.5)
export const shower = path(
  'M4 21V6a3.5 3.5 0 0 1 7 0v1M6.5 11a4.5 4.5 0 0 1 9 0zM8 14.5v1M11 14.5v1M14 14.5v1M8 18.5v1M11 18.5v1M14 18.5v1',
)
/**
 * scale(-1 1) mirrors the first hand, and the shift by 11.5 brings it back into view: x becomes
 * 11.5 - x.
 */
export const signingHands =
  `<g transform="translate(11.5 0) scale(-1 1)">${small('hand-two-fingers', 0.66, -2, 1)}</g>` +
  small('hand-little-finger', 0.66, 10, 7)
export const taxi = draw('car') + path('M8 3h5')
export const toilet = path('M6 3h4v9H6zM6 12h13c0 4-2.5 6-6 6H8M9 18l-1 3h7l-1-3')
export const umbrellaStand = small('umbrella', 0.75, 3, -2.5) + path('M7.5 15h9L15 22.5H9z')
export const vase = path(
  'M9 3h6M10 3v3c0 2-4 3-4 7s3 6 4 8h4c1-2 4-4 4-8s-4-5-4-7V3M6.5 11h11M9.5 6C7 5 5 6 5 9M14.5 6C17 5 19 6 19 9',
)
export const vendingMachine = path(
  'M5 3h14v17H5zM8 6h5.5v7.5H8zM16.5 7v.01M16.5 10v.01M16.5 13v.01M8 17h5.5M7 20v1.5M17 20v1.5',
)
