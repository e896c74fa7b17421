/**
 * Composes drawings of buildings as strings of SVG markup. Small helpers return fragments for
 * windows, people, trees and the sun; `houses` joins them for each building, and `atDusk` sets the
 * result into a shared evening scene. SVG paints in document order, so a later fragment covers an
 * earlier one. Coordinates refer to the view box in `atDusk`, 984 wide and 190 high, with the
 * ground at y 190.
 */
const LIT = ['#FFE3A8', '#FFC971', '#554A8A', '#FFE3A8', '#554A8A', '#6AC7C4', '#FFE3A8', '#EF5A2C', '#554A8A']

/** The silhouette of a person's head and shoulders. */
const silhouette = (x: number, baseline: number) =>
  `<path fill="#211943" d="M${x - 3.4} ${baseline - 11}a3.4 3.4 0 1 1 6.8 0a3.4 3.4 0 1 1-6.8 0M${x - 7} ${baseline}q0-7 7-7t7 7Z"/>`

/** A grid of lit and dark windows, some with a silhouette in them. */
function windows(x: number, y: number, columns: number, rows: number, w = 23, h = 21): string {
  return Array.from({ length: columns * rows }, (_, i) => {
    // A cell is `w + 8` wide and `h + 9` high, gap included. In `windows(776, 28, 4, 6)`, i = 5
    // falls in column 1 of row 1, so left is 776 + 31 = 807 and top is 28 + 30 = 58.
    const left = x + (i % columns) * (w + 8)
    const top = y + Math.floor(i / columns) * (h + 9)
    // The colours follow a fixed pattern, so a building looks the same each time. Steps of 4
    // through nine entries reach all of them before repeating, and `columns` shifts the start. The
    // remainder keeps the index in range, which is what makes `!` valid.
    const light = LIT[(i * 4 + columns) % LIT.length]!
    // A person stands in windows 3, 10, 17 and so on, centred on the lower edge. A grid of three
    // windows or fewer therefore has none.
    return `<rect x="${left}" y="${top}" width="${w}" height="${h}" rx="8" fill="${light}"/>${i % 7 === 3 ? silhouette(left + w / 2, top + h) : ''}`
  }).join('')
}

/**
 * The trunk runs from the middle of the crown to the ground at 190, and is drawn second so that it
 * shows on top of the crown.
 */
const tree = (x: number, y: number, r: number, colour = '#41366F') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"/><path d="M${x} ${y}V190" stroke="#211943" stroke-width="3"/>`

/**
 * The rings go from largest to smallest, because a bigger circle drawn later would hide the
 * smaller ones.
 */
const sun = (x: number, y: number) =>
  [
    [62, '#3A2F66'],
    [42, '#6A4E6C'],
    [25, '#FFC971'],
  ]
    .map(([r, colour]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"/>`)
    .join('')

const street =
  '<path fill="#2A2151" d="M0 190V128h46v-20h38v34h34v-52h44v38h30v-20h40v44h52V92h36v28h46v24h40v-58h42v44h38v-22h44v40h58v-30h50v90Z"/>'

/** SVG drawings of the buildings at dusk, by building id. The left side stays free for text. */
export const houses: Record<string, string> = {
  'b-hq':
    '<path fill="#2A2151" d="M638 190v-44h46v-26h40v34h60v36Z"/>' +
    '<path fill="#332A60" d="M778 12V6q0-6 6-6h44q6 0 6 6v6ZM908 190V58h36q12 0 12 12v120Z"/>' +
    '<path fill="#3B3069" d="M762 190V26q0-14 14-14h118q14 0 14 14v164Z"/>' +
    windows(776, 28, 4, 6) +
    windows(920, 74, 1, 4) +
    tree(736, 156, 20) +
    tree(970, 160, 15),
  'b-works':
    '<path fill="#3B3069" d="M640 190V92l60-34v34l60-34v34l60-34v34l60-34v132Z"/><path fill="#332A60" d="M892 190V20h22v170Z"/>' +
    '<path fill="#FFE3A8" d="M692 70v22h-38ZM752 70v22h-38ZM812 70v22h-38ZM872 70v22h-38Z"/>' +
    windows(656, 112, 7, 2) +
    tree(940, 150, 22) +
    tree(612, 162, 16),
  'b-pav':
    '<path fill="#4B3F86" d="M640 92Q780 10 920 92l-8 8H648Z"/><path fill="#3B3069" d="M664 100h232v90H664Z"/>' +
    '<path fill="#FFE3A8" d="M680 112h60v78h-60ZM750 112h60v78h-60ZM820 112h60v78h-60Z"/>' +
    silhouette(712, 190) +
    silhouette(850, 190) +
    tree(620, 146, 26) +
    tree(936, 140, 28, '#4B3F86') +
    tree(580, 164, 14),
  'b-bay':
    '<path fill="none" stroke="#4B3F86" stroke-width="5" d="M470 150h300M540 190V60M700 190V60M470 128Q510 116 540 64Q620 200 700 64Q730 116 770 128"/>' +
    '<path fill="#3B3069" d="M786 190V50L834 8l48 42v140Z"/><path fill="#332A60" d="M882 190V92h58q10 0 10 10v88Z"/>' +
    windows(802, 58, 2, 4, 28) +
    windows(892, 106, 1, 3, 44),
  'b-park':
    '<path fill="#332A60" d="M640 190V88h70v102ZM880 190V110h76v80Z"/><path fill="#3B3069" d="M742 190V40h96v150Z"/>' +
    windows(652, 102, 1, 3, 46) +
    windows(756, 54, 2, 4, 30) +
    windows(894, 124, 1, 2, 48) +
    [616, 726, 858, 966].map((x, i) => tree(x, 150 + 4 * (i % 2), 20)).join(''),
}

/**
 * The house comes last so that it stands in front of the skyline, which in turn covers part of the
 * sun. `xMaxYMax slice` fills the frame and crops at the left or top, so the building on the right
 * and the ground stay visible.
 */
export const atDusk = (house: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 984 190" preserveAspectRatio="xMaxYMax slice"><rect width="984" height="190" fill="#211943"/>${sun(574, 92)}${street}${house}</svg>`
