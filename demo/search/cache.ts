import { MINUTE } from '../seed/days'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'

/** Makes something out of the bookings anew only when a minute has passed or something has changed. */
export function cachedForAMinute<T>(make: (world: World) => T): (world: World) => T {
  const createCache = (): { state: string; made?: T } => ({ state: '' })
  return world => {
    const kept = world.of(createCache)
    const state = `${Math.floor(world.clock.now() / MINUTE)} ${world.of(createWatchers).changes}`
    if (kept.state !== state) Object.assign(kept, { state, made: make(world) })
    return kept.made as T
  }
}
