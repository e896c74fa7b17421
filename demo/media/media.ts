/*
 * Builds SVG images once, when the module loads, and serves the finished strings by name. Building
 * scenes, portraits, line badges and icons share one map, with prefixes keeping the portraits and
 * badges apart. Names must be unique across these groups, since a later entry would replace an
 * earlier one. A single icon stays outside the map because it has a path of its own.
 */
import type { FastifyInstance } from 'fastify'
import { throwHttpError } from '../middleware/error-response'
import { atDusk, houses } from './houses'
import { faces, portrait } from './person'

/**
 * The size appears only in the view box, not as width and height attributes, so the page decides
 * how large the image is shown.
 */
const svg = (width: number, height: number, shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${shapes}</svg>`

/** Badge colours of the bus, tram and train lines. */
const LINES: Record<string, string> = { s1: '#5A4BC4', s7: '#5A4BC4', u2: '#0071C7', m10: '#AE3710', '120': '#1F6A67' }
/**
 * The lower-case name serves as part of the file name and its upper-case form as the label: "m10"
 * is found under `line-m10` and reads "M10".
 */
const lineBadge = (name: string, colour: string) =>
  svg(
    48,
    28,
    `<rect width="48" height="28" rx="14" fill="${colour}"/><text x="24" y="19.5" text-anchor="middle" font-family="Rubik, Helvetica, Arial, sans-serif" font-size="15" font-weight="500" fill="#fff">${name.toUpperCase()}</text>`,
  )

/**
 * Colour and line style are set on the group and inherited, so the shapes passed in need only
 * their geometry. A line of length .01 shows as a dot because of the round caps; the train's
 * lights are drawn this way.
 */
const mark = (shapes: string) =>
  svg(
    48,
    48,
    `<rect width="48" height="48" rx="24" fill="#ECE8FB"/><g fill="none" stroke="#463A9E" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round">${shapes}</g>`,
  )

/** SVG images by their file name under `/media/`. */
const pictures = new Map([
  ...Object.entries(houses).map(([id, house]) => [id, atDusk(house)] as const),
  ...faces.map((look, i) => [`person-${i + 1}`, portrait(look)] as const),
  ...Object.entries(LINES).map(([name, colour]) => [`line-${name}`, lineBadge(name, colour)] as const),
  [
    'train',
    mark(
      '<rect x="15" y="12" width="18" height="19" rx="5"/><path d="M15 23h18M20 36l2-5M28 36l-2-5M20 27.5h.01M28 27.5h.01"/>',
    ),
  ],
  [
    'calendar',
    mark('<rect x="13" y="15" width="22" height="20" rx="3"/><path d="M13 21h22M19 12v5M29 12v5M20 27l3 3 5-5"/>'),
  ],
  [
    // The Birch logo: a leaf and the name.
    'birch',
    svg(
      132,
      32,
      '<path fill="#FFE3A8" d="M16 3c9 6 11 14 0 24C5 17 7 9 16 3Z"/><path d="M16 10v19M16 17l-4-3M16 20l4-3" stroke="#211943" stroke-width="1.6" stroke-linecap="round"/>' +
        '<path fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-linejoin="round" d="M42 6v19M42 18.5a6.5 6.5 0 1 0 13 0a6.5 6.5 0 1 0-13 0M63 13v12M63 7h.01M71 13v12M71 18q1-5 7-5M95 14.5a6.5 6.5 0 1 0 0 8M103 6v19M103 18q1-5 6-5t5 5v7"/>',
    ),
  ],
])

/**
 * The `h.01` at the end of the path draws the eye, a dot made by the round line cap.
 */
const aquarium = svg(
  40,
  40,
  '<circle cx="20" cy="20" r="20" fill="#5b5780"/><path fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" d="M31 15q-6 11-13 11t-9-6q2-6 9-6t13 11M14.5 19h.01"/>',
)

export function media(app: FastifyInstance) {
  // A building server may host icons for amenity kinds that the app does not bundle.
  app.get('/static/occupant/img/amenities/aquarium.svg', { config: { open: true } }, (_request, reply) =>
    reply.type('image/svg+xml').send(aquarium),
  )
  // The extension belongs to the route, not to the parameter: `/media/person-1.svg` looks up
  // `person-1`.
  app.get<{ Params: { name: string } }>('/media/:name.svg', { config: { open: true } }, ({ params }, reply) => {
    // `throwHttpError` never returns, so `picture` is certain to be a string from here on.
    const picture = pictures.get(params.name) ?? throwHttpError(404, 'no such picture')
    // Browsers may reuse a picture for 3600 seconds, so a changed drawing can take an hour to
    // appear under the same name.
    return reply.type('image/svg+xml').header('cache-control', 'max-age=3600').send(picture)
  })
}
