import type { FastifyInstance } from 'fastify'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Floor } from '../../src/base/records/places'
import { refuse } from '../middleware/error-response'
import { findFloor } from '../places/buildings'
import { sites } from '../seed/buildings'
import type { Box } from '../seed/floor-plan'
import { FINEST, styleSheet, type Mark } from './marks'
import { officePlan } from './office'
import { sitePlan } from './site'

const SIDE = 512
/** The widest line reaches this far out of its box. */
const OVERHANG = 25

const plans = new Map<Floor, readonly Mark[]>()
const tiles = new Map<string, string>()

// A picture may load nothing, so the letters come with it.
const rubik = readFileSync(fileURLToPath(import.meta.resolve('@fontsource/rubik/files/rubik-latin-500-normal.woff2')))
const letters = `@font-face{font-family:Rubik;font-weight:500;src:url(data:font/woff2;base64,${rubik.toString('base64')})}`

function planOf(floor: Floor): readonly Mark[] {
  const known = plans.get(floor)
  if (known) return known
  const { record, desks } = sites.find(({ record: { floors } }) => floor.id in floors)!
  const isLowest = Object.keys(record.floors)[0] === floor.id
  const plan = record.isCampus ? sitePlan(floor) : officePlan(floor, record.shortname, desks, isLowest)
  plans.set(floor, plan)
  return plan
}

/** A part of a floor's plan as a picture of its own, transparent where nothing is drawn. */
export function drawPart(floor: Floor, [left, top, w, h]: Box, zoom: number, above = ''): string {
  const touches = ({ box: [x, y, width, height], from }: Mark) =>
    from <= zoom &&
    x - OVERHANG < left + w &&
    x + width + OVERHANG > left &&
    y - OVERHANG < top + h &&
    y + height + OVERHANG > top
  const marks = planOf(floor).filter(touches)
  const drawn = marks.map(({ svg }) => svg).join('')
  const style = (drawn.includes('<text') ? letters : '') + styleSheet(zoom)
  const scale = 2 ** (zoom - FINEST)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w * scale}" height="${h * scale}" viewBox="${left} ${top} ${w} ${h}"><style>${style}</style>${drawn}${above}</svg>`
}

/** A tile of the map; null outside of the floor. */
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

/** Floor plans as the map asks for them. They are vectors under the address of a picture, so they stay sharp. */
export function plansOfFloors(app: FastifyInstance) {
  for (const address of [
    '/manage/building/:short/img/:floor/inverted/:tile',
    '/manage/building/:short/img/:floor/:space/inverted/:tile',
  ])
    app.get<OfTile>(address, ({ session: { user }, params }, reply) => {
      const floor = findFloor(user, params)
      const [, zoom, column, row] = /^(\d)_(\d+)_(\d+)\.png$/.exec(params.tile) ?? []
      if (floor.space_id !== params.space || !row) refuse(404, 'no such plan')
      const tile = drawTile(floor, Number(zoom), Number(column), Number(row))
      if (!tile) refuse(404, 'no such part of a plan')
      return reply.type('image/svg+xml').header('cache-control', 'private, max-age=600').send(tile)
    })
}
