/**
 * Draws an evening street scene as one SVG string, built once when the module loads. Window rows
 * are written as letters that pick a fill from this table, so a letter without an entry here would
 * come out as fill "undefined". The grid steps 31 across and 30 down: in the block placed at 204,
 * 32, the third letter of "oclo" lands at x 266, y 62.
 */
const COLOURS: Record<string, string> = { l: '#FFE3A8', m: '#FFC971', o: '#554A8A', w: '#EF5A2C', c: '#6AC7C4' }

/** Rows of windows: lamplight, late light, dark, warm and cool. */
const windows = (rows: string[], left: number, top: number) =>
  rows
    .flatMap((row, y) =>
      [...row].map(
        (light, x) =>
          `<rect x="${left + x * 31}" y="${top + y * 30}" width="23" height="21" rx="8" fill="${COLOURS[light]}"/>`,
      ),
    )
    .join('')

/** The building in the evening, standing on whatever comes below it. */
export const house = `<svg class="house" viewBox="0 0 420 190" preserveAspectRatio="xMidYMax meet" aria-hidden="true">
<circle cx="96" cy="104" r="62" fill="#3A2F66"/><circle cx="96" cy="104" r="42" fill="#6A4E6C"/><circle cx="96" cy="104" r="25" fill="#FFC971"/>
<path d="M0 190v-62h40v-20h34v34h30v-36h36v84ZM420 190V82h-26V62h-30v128Z" fill="#2B2253"/>
<path d="M190 190V26q0-14 14-14h118q14 0 14 14v164Z" fill="#3B3069"/><path d="M206 12V6q0-6 6-6h44q6 0 6 6v6Z" fill="#332A60"/>
<path d="M336 190V68h34q12 0 12 12v110Z" fill="#332A60"/>
${windows(['lmol', 'oclo', 'llmo', 'wlol', 'lomm'], 204, 32)}${windows(['l', 'o', 'm'], 347, 84)}
<circle cx="164" cy="156" r="20" fill="#41366F"/><path d="M164 156v34" stroke="#211943" stroke-width="3"/>
<circle cx="398" cy="160" r="17" fill="#41366F"/><path d="M398 160v30" stroke="#211943" stroke-width="3"/>
</svg>`
