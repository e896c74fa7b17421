import type { Box } from '../seed/floor-plan'

/** An SVG shape on a floor plan with its bounding box. A tile includes only the marks that overlap it. */
export interface Mark {
  box: Box
  svg: string
  /** The lowest zoom level (0 to 3) at which the mark is drawn. */
  from: number
}

/** The highest zoom level, at which one floor pixel is one screen pixel. Each level doubles the scale. */
export const FINEST = 3

const wide = (color: string, width: number, more = '') => ({ color, width, more })

/** Stroke colour, stroke width and extra CSS for each kind of mark. */
const STYLES = {
  wall: wide('#8e86a8', 16),
  partition: wide('#a79fbd', 8),
  room: wide('#a79fbd', 8, 'fill:#fff;fill-opacity:.55'),
  core: wide('#a79fbd', 8, 'fill:#f7f4fa'),
  glass: wide('#c9e3ea', 8, 'stroke-linecap:butt'),
  window: wide('#d9f0f4', 9, 'stroke-linecap:butt'),
  exit: wide('#1c6b2c', 20, 'stroke-linecap:butt'),
  top: wide('#c0b7d3', 3, 'fill:#fff'),
  line: wide('#c9c2d8', 3),
  screen: wide('#b3a9ca', 5),
  deck: wide('#b9caa6', 5, 'fill:#dde8d0'),
  plank: wide('#cfdcc0', 3),
  lawn: wide('none', 0, 'fill:#dde8d0'),
  way: wide('#f6f3ee', 46, 'fill:#f6f3ee'),
  water: wide('#b9dde4', 4, 'fill:#d9f0f4'),
  leaf: wide('none', 0, 'fill:#c3d6b0'),
  light: wide('none', 0, 'fill:#d8e5ca'),
  roof: wide('#8e86a8', 8, 'fill:#f7f4fa;fill-opacity:.7'),
}
type MarkStyle = keyof typeof STYLES

export const rect = (style: MarkStyle, [x, y, w, h]: Box, from = 0, round = 0): Mark => ({
  box: [x, y, w, h],
  svg: `<rect class="${style}" x="${x}" y="${y}" width="${w}" height="${h}"${round ? ` rx="${round}"` : ''}/>`,
  from,
})

export const circle = (style: MarkStyle, x: number, y: number, r: number, from = 0): Mark => ({
  box: [x - r, y - r, 2 * r, 2 * r],
  svg: `<circle class="${style}" cx="${x}" cy="${y}" r="${r}"/>`,
  from,
})

/** `box` is the bounding box of the path `d`. */
export const path = (style: MarkStyle, box: Box, d: string, from = 0): Mark => ({
  box,
  svg: `<path class="${style}" d="${d}"/>`,
  from,
})

/** The same marks, `dy` pixels further south. */
export const shifted = (marks: readonly Mark[], dy: number): Mark[] =>
  marks.map(({ box: [x, y, w, h], svg, from }) => ({
    box: [x, y + dy, w, h],
    svg: dy ? `<g transform="translate(0 ${dy})">${svg}</g>` : svg,
    from,
  }))

const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** A text label whose top centre is at x, y. */
export const label = (text: string, x: number, y: number, from = 0): Mark => ({
  box: [x - 200, y, 400, 100],
  svg: `<text x="${x}" y="${y}">${escaped(text)}</text>`,
  from,
})

/** The CSS for a zoom level. Strokes keep a minimum visible width, and labels stay a readable size on screen. */
export function styleSheet(zoom: number): string {
  const pixel = 2 ** (FINEST - zoom)
  const letters = [9.5, 11.5, 13, 16][zoom]! * pixel
  const rules = Object.entries(STYLES).map(
    ([name, { color, width, more }]) =>
      `.${name}{stroke:${color};stroke-width:${Math.max(width, 0.8 * pixel)};${more}}`,
  )
  return `*{fill:none;stroke-linecap:round;stroke-linejoin:round}${rules.join('')}
text{font:500 ${letters}px Rubik,Helvetica,sans-serif;fill:#4e4870;stroke:#fff;stroke-width:${letters * 0.28};paint-order:stroke;text-anchor:middle;dominant-baseline:hanging}`
}
