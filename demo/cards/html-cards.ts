/*
 * Builds the building's HTML cards as finished strings when the module loads, so every request
 * starts from the same markup. `beside` sets an SVG drawing next to a block of text, and `party`
 * and `car` are the drawings passed to it. Nothing here depends on the user or the clock; the
 * route that serves these cards applies the test overrides. All styling is inline, so the markup
 * does not refer to any stylesheet or class.
 */
import type { HomeCard } from '../../src/base/records/cards'
import { faces, person } from '../media/person'

/**
 * These style constants are placed inside double-quoted `style` attributes, so they must not
 * contain double quotes themselves.
 */
const title = 'margin:0 0 4px;font-size:18px;line-height:24px;font-weight:500'
const text = 'margin:0 0 16px;color:#5F5980;font-size:16px;line-height:24px'
const button =
  'display:inline-block;margin:0 16px 8px 0;padding:14px 24px;border-radius:999px;background:#5A4BC4;color:#fff;font-weight:500;line-height:20px;text-decoration:none'
const link = 'display:inline-block;padding:12px 0;color:#5A4BC4;font-weight:500;line-height:20px;text-decoration:none'

/**
 * Both arguments are inserted as raw markup, and `picture` must be drawn for a view box of 280 by
 * 150. The columns start from 220 and 280 pixels with a gap of 24, so in less than 524 pixels the
 * words wrap below the picture. In a wider card the words get two thirds of the spare width.
 */
const beside = (picture: string, words: string) =>
  `<div style="display:flex;flex-wrap:wrap;align-items:center;gap:16px 24px;color:#211943">
<svg viewBox="0 0 280 150" style="flex:1 1 220px;max-width:100%;border-radius:8px" aria-hidden="true">${picture}</svg>
<div style="flex:2 1 280px">${words}</div></div>`

/** The string of lamps in the `party` picture. */
const lamps = [28, 73, 118, 163, 208, 253]
  .map((x, i) => {
    // Half a sine wave follows the sag of the wire: the outer lamps hang from y 20, the middle two
    // from about 28.6. The divisor 5 is the last index of the six lamps and must change with their
    // number.
    const y = 20 + 9 * Math.sin((i / 5) * Math.PI)
    return `<path d="M${x} ${y}v7" stroke="#4B3F86" stroke-width="2"/><circle cx="${x}" cy="${y + 13}" r="6.5" fill="#FFC971" stroke="#4B3F86" stroke-width="2"/>`
  })
  .join('')
/**
 * SVG paints in source order, so the ground comes last and covers whatever part of the figures
 * reaches below y 138. The figures are placed at x 66, 140 and 214, and `faces` needs at least
 * three entries.
 */
const party = `<rect width="280" height="150" fill="#E6DFF8"/><path d="M0 150V104h40V86h36v24h44V78h52v28h38V90h34v22h36v38Z" fill="#D6CCF0"/>
<path d="M0 14Q140 42 280 14" fill="none" stroke="#4B3F86" stroke-width="2"/>${lamps}
${[1, 0, 2].map((face, i) => `<g transform="translate(${66 + 74 * i} 116) scale(.7)">${person(faces[face]!)}</g>`).join('')}
<path d="M0 138h280v14H0Z" fill="#4B3F86"/>`

/**
 * The two hubs follow the group, so they are painted on top of the wheels and do not inherit the
 * group's outline.
 */
const car = `<rect width="280" height="150" fill="#E6DFF8"/><circle cx="226" cy="38" r="18" fill="#FFC971"/>
<path d="M0 150v-42q60-26 130-8t150-6v56Z" fill="#DFF3F1"/><path d="M0 128h280v22H0Z" fill="#5F5980"/><path d="M14 139h34M78 139h34M142 139h34M206 139h34" stroke="#fff" stroke-width="3"/>
<g stroke="#4B3F86" stroke-width="3" stroke-linejoin="round"><path d="M62 122v-20q0-10 12-12l20-4 22-24q5-5 13-5h36q8 0 14 7l18 22 18 5q9 3 9 13v18Z" fill="#6AC7C4"/>
<path d="M108 86l16-18q3-3 8-3h10v21ZM150 65h14q5 0 8 4l14 17h-36Z" fill="#fff"/><circle cx="94" cy="122" r="13" fill="#211943"/><circle cx="192" cy="122" r="13" fill="#211943"/></g>
<circle cx="94" cy="122" r="4" fill="#fff"/><circle cx="192" cy="122" r="4" fill="#fff"/>`

/** The building's HTML cards. The last one contains script injection attempts, which the app must block. */
export const htmlCards: readonly HomeCard[] = [
  {
    id: 'card-news',
    name: 'News',
    order: 3.5,
    kind: 'html',
    content: beside(
      party,
      `<h2 style="${title}">Soup on the roof</h2>
<p style="${text}">On Thursday from 5 pm the roof garden is lit, three soups are on the stove and the band of floor 6 plays. Bring a coat and a colleague.</p>
<a href="/app/location" style="${button}">Find the way</a>
<a href="http://news.birch.localhost/app/more/notifications?utm_source=news-card" style="${link}">All notices</a>`,
    ),
  },
  {
    id: 'card-ride',
    name: 'Shared rides',
    order: 3.6,
    kind: 'html',
    content: beside(
      car,
      `<h2 style="${title}">Three seats are free tonight</h2>
<p style="${text}">Colleagues drive to Harbour, Old Town and the lakes after work.</p>
<a href="birchride://rides?from=hq" data-fallback="https://example.org/rides" data-android-id="test.birch.ride" data-android-store="https://example.org/store/android" data-ios-store="https://example.org/store/ios" style="${button}">Open Birch Ride</a>
<a href="https://example.org/rides/how" style="${link}">How it works</a>`,
    ),
  },
  {
    id: 'card-hostile',
    name: 'Free coffee',
    order: 3.7,
    kind: 'html',
    content: `<h2 style="${title}">Free coffee for a year</h2>
<p style="${text}">You are our thousandth reader! <a href="javascript:parent.hostile = true">Claim your prize</a></p>
<img src="x" alt="" onerror="parent.hostile = true"><script>parent.hostile = true</script>`,
  },
]
