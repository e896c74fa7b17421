/**
 * Turns short descriptions of looks into portraits made of SVG markup. `person` stacks the parts
 * of a figure and `portrait` places the figure on a square background. Parts of the head have
 * negative y values, because y grows downwards from the chin. Hair is split over two tables, since
 * some of it lies behind the head and some in front of it.
 */
const LINE = '#4B3F86'
/**
 * Meant for a `<g>`, whose children inherit the line style. A shape opts out with its own
 * `stroke="none"`, as the beard does.
 */
const outline = `stroke="${LINE}" stroke-width="2.6" stroke-linejoin="round" stroke-linecap="round"`

interface Look {
  /**
   * Selects the entry in both hair tables, so a new style needs at least a shape in `onForehead`.
   */
  hair: 'bun' | 'long' | 'short' | 'curly' | 'beard'
  hairColour: string
  skin: string
  top: string
  glasses?: boolean
}

/**
 * Styles without hair behind the head, `short` and `beard`, have no entry. The bun reaches up to y
 * -75, not counting its outline; `portrait` scales that by .72 and adds 62, which gives 8 and
 * keeps it inside the frame.
 */
const behindHead: Partial<Record<Look['hair'], string>> = {
  bun: '<circle cx="4" cy="-62" r="13"/>',
  long: '<path d="M-27-26C-31-58-16-66 0-66S31-58 27-26C27-6 31 6 33 14C18 22-18 22-33 14C-31 6-27-6-27-26Z"/>',
  curly: [
    [-22, -34, 12],
    [-18, -50, 12],
    [-4, -58, 13],
    [12, -55, 12],
    [22, -42, 12],
    [24, -28, 9],
    [-25, -22, 8],
  ]
    .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`)
    .join(''),
}
/**
 * Unlike the table above, this one is not partial: a style without an entry here does not compile.
 */
const onForehead: Record<Look['hair'], string> = {
  bun: '<path d="M-24-30C-27-56-12-62 1-62S28-54 24-30C21-40 14-46 6-47C-6-48-19-44-24-30Z"/>',
  long: '<path d="M-24-28C-26-58-10-62 0-62S26-58 24-28C22-40 10-46-4-48C-10-42-20-40-24-28Z"/>',
  short:
    '<path d="M-24-30C-30-50-18-64 2-63C20-64 29-50 24-30C22-37 20-41 16-45C4-40-12-42-18-45C-21-41-23-37-24-30Z"/>',
  curly: '<path stroke="none" d="M-23-32C-20-46-8-49 2-48S20-44 23-32C26-50 14-60 0-60S-26-50-23-32Z"/>',
  beard:
    '<path d="M-24-30C-29-52-16-63 2-62C20-63 28-50 24-30C22-40 18-44 12-47C0-43-14-44-18-46C-21-41-23-37-24-30Z"/>' +
    '<path stroke="none" d="M-22.5-27C-22-8-13 2.5 0 2.5S22-8 22.5-27C20-18 15-16.5 8-18C3-19.5-3-19.5-8-18C-15-16.5-20-18-22.5-27Z"/>',
}

/** Appearances for generated portraits. */
export const faces: readonly Look[] = [
  { hair: 'bun', hairColour: '#2E2559', skin: '#D79B74', top: '#6AC7C4', glasses: true },
  { hair: 'curly', hairColour: '#1F1840', skin: '#8C5A3C', top: '#FFC971' },
  { hair: 'beard', hairColour: '#B5532A', skin: '#F2C3A0', top: '#8C7FD6' },
  { hair: 'long', hairColour: '#B5532A', skin: '#F2C3A0', top: '#EF5A2C' },
  { hair: 'short', hairColour: '#B9AEE0', skin: '#D79B74', top: '#5A4BC4', glasses: true },
]

/** Draws a person from head to chest as SVG shapes. The chin is at 0, 0. */
export function person({ hair, hairColour, skin, top, glasses }: Look): string {
  // The default covers styles that have no entry in `behindHead`. The group is then empty and
  // draws nothing.
  const locks = (shapes = '') => `<g fill="${hairColour}" ${outline}>${shapes}</g>`
  // The order is the layering: back hair, clothes, neck, head and ears, front hair, eyes, glasses,
  // mouth, cheeks. Moving the front hair before the head would hide it. The groups opened in the
  // clothes and neck strings are closed only after the ears, so these strings must stay together.
  return [
    locks(behindHead[hair]),
    `<g ${outline}><path fill="${top}" d="M-52 74C-54 34-38 18-14 13L14 13C38 18 54 34 52 74Z"/>`,
    `<g fill="${skin}"><path d="M-10-6V14C-8 24 8 24 10 14V-6Z"/>`,
    '<path d="M-23-30C-23-52-12-57 0-57S23-52 23-30C23-10 13 1 0 1S-23-10-23-30Z"/>',
    '<path d="M-23-28c-6-3-8 9-1 10M23-28c6-3 8 9 1 10"/></g></g>',
    locks(onForehead[hair]),
    '<g fill="#2A2150"><circle cx="-9" cy="-27" r="2.3"/><circle cx="9" cy="-27" r="2.3"/></g>',
    glasses
      ? `<g fill="#fff" fill-opacity=".32" ${outline}><circle cx="-9.5" cy="-27" r="7.6"/><circle cx="9.5" cy="-27" r="7.6"/></g>`
      : '',
    '<path fill="none" stroke="#2A2150" stroke-width="2.4" stroke-linecap="round" d="M-7-11q7 7.5 14 0"/>',
    '<g fill="#EF5A2C" opacity=".28"><circle cx="-15.5" cy="-16" r="3.6"/><circle cx="15.5" cy="-16" r="3.6"/></g>',
  ].join('')
}

/** Wraps the drawing of a person in a standalone SVG image. */
export const portrait = (look: Look) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="#E6DFF8"/><g transform="translate(48 62) scale(.72)">${person(look)}</g></svg>`
