import { MINUTE } from '../seed/days'
import { createWatchers } from '../stream/watchers'
import type { World } from '../world'

/** Memoizes `make`. The value is recomputed when the clock enters a new minute or the stream data changes. */
export function cachedForAMinute<T>(make: (world: World) => T): (world: World) => T {
  const createCache = (): { state: string; value?: T } => ({ state: '' })
  return world => {
    const cache = world.of(createCache)
    const state = `${Math.floor(world.clock.now() / MINUTE)} ${world.of(createWatchers).changes}`
    if (cache.state !== state) Object.assign(cache, { state, value: make(world) })
    return cache.value as T
  }
}
