import type { FastifyInstance } from 'fastify'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Floor } from '../../src/base/records/places'
import { throwHttpError } from '../middleware/error-response'
import { findFloor } from '../places/buildings'
import { sites } from '../seed/buildings'
import type { Box } from '../seed/floor-plan'
import { FINEST, styleSheet, type Mark } from './marks'
import { officePlan } from './office'
import { sitePlan } from './site'

const SIDE = 512
/** The furthest that a stroke extends beyond its mark's bounding box, in pixels. */
const OVERHANG = 25

const plans = new Map<Floor, readonly Mark[]>()
const tiles = new Map<string, string>()

// An SVG used as an image cannot load external resources, so the font is embedded.
const rubik = readFileSync(fileURLToPath(import.meta.resolve('@fontsource/rubik/files/rubik-latin-500-normal.woff2')))
const fontFace = `@font-face{font-family:Rubik;font-weight:500;src:url(data:font/woff2;base64,${rubik.toString('base64')})}`

function planOf(floor: Floor): readonly Mark[] {
  const cached = plans.get(floor)
  if (cached) return cached
  const site = sites.find(({ record: { floors } }) => floor.id in floors)!
  const { record } = site
  const isLowest = Object.keys(record.floors)[0] === floor.id
  const plan = record.isCampus ? sitePlan(floor) : officePlan(floor, site, isLowest)
  plans.set(floor, plan)
  return plan
}

/** Renders a region of a floor plan as a standalone SVG with a transparent background. */
export function drawPart(floor: Floor, [left, top, w, h]: Box, zoom: number, above = ''): string {
  const touches = ({ box: [x, y, width, height], from }: Mark) =>
    from <= zoom &&
    x - OVERHANG < left + w &&
    x + width + OVERHANG > left &&
    y - OVERHANG < top + h &&
    y + height + OVERHANG > top
  const marks = planOf(floor).filter(touches)
  const drawn = marks.map(({ svg }) => svg).join('')
  const style = (drawn.includes('<text') ? fontFace : '') + styleSheet(zoom)
  const scale = 2 ** (zoom - FINEST)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w * scale}" height="${h * scale}" viewBox="${left} ${top} ${w} ${h}"><style>${style}</style>${drawn}${above}</svg>`
}

/** Renders a map tile. Returns null if the tile is outside the floor. */
export function drawTile(floor: Floor, zoom: number, column: number, row: number): string | null {
  const side = SIDE * 2 ** (FINEST - zoom)
  const [left, top] = [column * side, row * side]
  if (zoom > FINEST || left >= floor.mapDimensions.x || top >= floor.mapDimensions.y) return null
  const key = `${floor.id} ${zoom} ${column} ${row}`
  const tile = tiles.get(key) ?? drawPart(floor, [left, top, side, side], zoom)
  tiles.set(key, tile)
  return tile
}

interface OfTile {
  Params: { short: string; floor: string; space?: string; tile: string }
}

/** Routes for floor plan tiles. The URLs end in `.png`, but the tiles are SVG so that they stay sharp. */
export function plansOfFloors(app: FastifyInstance) {
  for (const address of [
    '/manage/building/:short/img/:floor/inverted/:tile',
    '/manage/building/:short/img/:floor/:space/inverted/:tile',
  ])
    app.get<OfTile>(address, ({ session: { user }, params }, reply) => {
      const floor = findFloor(user, params)
      const [, zoom, column, row] = /^(\d)_(\d+)_(\d+)\.png$/.exec(params.tile) ?? []
      if (floor.space_id !== params.space || !row) throwHttpError(404, 'no such plan')
      const tile = drawTile(floor, Number(zoom), Number(column), Number(row))
      if (!tile) throwHttpError(404, 'no such part of a plan')
      return reply.type('image/svg+xml').header('cache-control', 'private, max-age=600').send(tile)
    })
}
