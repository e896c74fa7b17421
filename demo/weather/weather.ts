import type { FastifyInstance } from 'fastify'
import type { Id } from '../../src/base/records/common'
import { findBuilding } from '../places/buildings'
import { pick } from '../seed/seeded-random'
import { dayAt, HOUR, timeOfDay } from '../seed/days'
import type { World } from '../world'

const SKIES = ['clear', 'partly-cloudy', 'cloudy', 'rain', 'wind', 'fog', 'sleet', 'snow'] as const
/** The night temperature in °F for each weather condition. Snow is below freezing. */
const NIGHTS: Record<(typeof SKIES)[number], number> = {
  clear: 48,
  'partly-cloudy': 50,
  cloudy: 51,
  rain: 49,
  wind: 46,
  fog: 43,
  sleet: 33,
  snow: 28,
}
const hasSun = (sky: string) => sky === 'clear' || sky === 'partly-cloudy'

/** Route for simulated weather. The condition changes every six hours, and the temperature peaks in the afternoon. */
export function weather(app: FastifyInstance, world: World) {
  app.get<{ Params: { buildingId: Id } }>('/building/:buildingId/weather', ({ session: { user }, params }) => {
    const { tz, city } = findBuilding(world, user, params.buildingId)
    const now = world.clock.now()
    const day = dayAt(tz, now)
    const hour = timeOfDay(tz, now) / HOUR
    const sky = pick(SKIES, city, day, Math.floor(hour / 6), world.seed)
    const time = hour < 7 || hour >= 19 ? 'night' : 'day'
    const warmth = 14 * Math.max(Math.cos(((hour - 15) / 12) * Math.PI), 0)
    return { current: { icon: hasSun(sky) ? `${sky}-${time}` : sky, temp: Math.round(NIGHTS[sky] + warmth) } }
  })
}
