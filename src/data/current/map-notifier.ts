import { emit, on, type Events } from '../../base/events'
import type { Id, XY } from '../../base/records/common'

declare module '../../base/events' {
  interface Events {
    /** Emitted after a location change, deferred until a map is ready. */
    'Location.changeLocationSuccess': { method: string; coords: XY; floorId: Id | null }
    'auraloMapCanvas.mapReady': undefined
    'auraloMapCanvas.mapRemoved': undefined
  }
}

/** Returns a function that reports a location change to the map: at once, or as soon as a map is ready. */
export function createMapNotifier() {
  let isMapReady = false
  let pending: Events['Location.changeLocationSuccess'] | undefined

  function flush() {
    if (!isMapReady || !pending) return
    emit('Location.changeLocationSuccess', pending)
    pending = undefined
  }
  on('auraloMapCanvas.mapReady', () => {
    isMapReady = true
    flush()
  })
  on('auraloMapCanvas.mapRemoved', () => (isMapReady = false))

  return (change: Events['Location.changeLocationSuccess']) => {
    pending = change
    flush()
  }
}
