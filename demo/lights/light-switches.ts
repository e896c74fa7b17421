import type { Lighting, LightState, RecentComplaint } from '../../src/base/records/comfort'
import type { Id, Ms } from '../../src/base/records/common'
import { MINUTE } from '../seed/days'
import type { World } from '../world'
import { WINDY } from './light-zones'

interface Shade {
  level: number
  tilt: number
  /**
   * `at` is when level and tilt were recorded; `goal` is where the shade has been moving since. 0 is up, 100 is down.
   */
  at: Ms
  goal?: 0 | 100
}

interface Zone {
  light: number
  shade: Shade
  /** Newest first. */
  changes: RecentComplaint[]
}

const RELAY = 1000
const PERCENT_PER_MS = 10 / 1000
/** How far a short press tilts the slats, in percent. */
const STEP = 25
/** The brightness of each scene in percent. Scene ids start at 1. */
const SCENES = [75, 30, 10, 100, 75, 50, 100, 0]
/** The brightness in percent of a low/medium/high switch, indexed by level id. */
const STEPS = [0, 20, 50, 100]

const towards = (from: number, goal: number, step: number) =>
  from < goal ? Math.min(from + step, goal) : Math.max(from - step, goal)

class LightSwitches {
  #zones = new Map<Id, Zone>()

  constructor(private readonly world: World) {}

  stateOf(zoneId: Id): LightState {
    const { light, shade } = this.#zone(zoneId)
    const { level, tilt } = this.#shadeNow(shade)
    const now = this.world.clock.now()
    return {
      currentLightLevel: light,
      currentShadeLevel: Math.round(level),
      currentShadeTilt: Math.round(tilt),
      currentShadeWeatherAlarm: zoneId === WINDY && Math.floor(now / MINUTE) % 2 === 1,
    }
  }

  /** Records the change immediately. The light level changes after the relay delay. */
  change(zoneId: Id, to: { light: number; name: string; duration: number; by: { first_name: string; name: string } }) {
    const zone = this.#zone(zoneId)
    const { first_name, name } = to.by
    const created_at = this.world.clock.now()
    zone.changes.unshift({ created_at, first_name, name, level_name: to.name, duration: to.duration })
    this.world.clock.after(RELAY, () => void (zone.light = to.light))
  }

  /** A long press moves the shade to its end, a short one stops it or turns its slats. */
  moveShade(zoneId: Id, goal: 0 | 100, isLong: boolean): void {
    const zone = this.#zone(zoneId)
    const { goal: running, ...shade } = this.#shadeNow(zone.shade)
    if (isLong) zone.shade = { ...shade, goal }
    else zone.shade = running === undefined ? { ...shade, tilt: towards(shade.tilt, goal, STEP) } : shade
  }

  changesIn(zoneId: Id): readonly RecentComplaint[] {
    return this.#zone(zoneId).changes
  }

  #zone(zoneId: Id): Zone {
    const zone = this.#zones.get(zoneId) ?? { light: 75, shade: { level: 40, tilt: 50, at: 0 }, changes: [] }
    this.#zones.set(zoneId, zone)
    return zone
  }

  #shadeNow({ level, tilt, at, goal }: Shade): Shade {
    const now = this.world.clock.now()
    if (goal === undefined) return { level, tilt, at: now }
    const moved = (now - at) * PERCENT_PER_MS
    const shade = { level: towards(level, goal, moved), tilt: towards(tilt, goal, moved), at: now }
    return shade.level === goal && shade.tilt === goal ? shade : { ...shade, goal }
  }
}

export const createLightSwitches = (world: World) => new LightSwitches(world)

export const brightnessOfLevel = ({ type }: Lighting, id: number) => (type === 'lmh' ? STEPS[id]! : id)
export const brightnessOfScene = (id: number) => SCENES[id - 1]!
