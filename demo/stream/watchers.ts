import type { Ms } from '../../src/base/records/common'
import type { DataType, ServerFrame } from '../../src/base/records/stream'
import type { StreamSocket } from '../session/sessions'
import { MINUTE } from '../seed/days'
import type { World } from '../world'
import type { Contents } from './source'

type Reply = ServerFrame['replies'][number]

/** A socket's subscription to a data set. `count` is the number of times the app has subscribed to it. */
interface Watch {
  dataType: DataType
  read: (since: Ms) => Contents
  send: (reply: Reply) => void
  lastSent: Contents
  count: number
}

/** If more desks or rooms than this have changed, the full list is sent instead of a patch. */
const MAX_PATCH_ENTRIES = 20

const deepEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** Builds the push message for the difference between the last sent and the current data. Null if they are equal. */
function buildPush(dataType: DataType, lastSent: Contents, now: Contents): Reply | null {
  if (dataType === 'desk' || dataType === 'room') {
    const before = lastSent.entries as unknown[]
    const changed = (now.entries as unknown[]).filter((entry, i) => !deepEqual(entry, before[i]))
    if (changed.length === 0) return null
    if (changed.length <= MAX_PATCH_ENTRIES)
      return { dataType, actionStr: 'PATCH', responseMap: { ...now, entries: changed } }
  }
  return deepEqual(lastSent, now) ? null : { dataType, actionStr: 'CHANGED', responseMap: now }
}

/**
 * Tracks stream subscriptions. After any change it rereads every subscription and pushes those that differ, instead of
 * working out which are affected.
 */
class Watchers {
  /** Milliseconds between an accepted action and its push. */
  pushDelay = 50
  /** A change counter, used to invalidate caches. */
  changes = 0
  #sockets = new Map<StreamSocket, Map<string, Watch>>()
  #checked: Ms
  #isTicking = false
  #soon: NodeJS.Immediate | undefined

  constructor(private readonly world: World) {
    this.#checked = world.clock.now()
  }

  start(socket: StreamSocket, key: string, watch: Omit<Watch, 'count'>): void {
    const watches = this.#sockets.get(socket) ?? new Map<string, Watch>()
    this.#sockets.set(socket, watches.set(key, { ...watch, count: (watches.get(key)?.count ?? 0) + 1 }))
    if (!this.#isTicking) this.#tick()
  }

  end(socket: StreamSocket, key: string): void {
    const watches = this.#sockets.get(socket)
    const watch = watches?.get(key)
    if (watch && --watch.count === 0) watches?.delete(key)
  }

  leave(socket: StreamSocket): void {
    this.#sockets.delete(socket)
  }

  /** Schedules a push. Call it after every change that may affect stream data. */
  changed(): void {
    this.changes++
    setTimeout(() => this.#pushChanges(this.world.clock.now()), this.pushDelay).unref()
  }

  /** Checks for changes every minute, because occupancy, check-ins and bookings also change with time. */
  #tick(): void {
    const { clock } = this.world
    this.#isTicking = this.#sockets.size > 0
    if (!this.#isTicking) return
    clock.after(MINUTE - (clock.now() % MINUTE), () => {
      // A test may advance the clock by hours at once; those ticks are coalesced into one push.
      clearImmediate(this.#soon)
      this.#soon = setImmediate(() => {
        this.#pushChanges(this.#checked)
        this.#checked = clock.now()
      })
      this.#tick()
    })
  }

  #pushChanges(since: Ms): void {
    for (const watches of this.#sockets.values())
      for (const watch of watches.values()) {
        const now = watch.read(since)
        const reply = buildPush(watch.dataType, watch.lastSent, now)
        watch.lastSent = now
        if (reply) watch.send(reply)
      }
  }
}

export const createWatchers = (world: World) => new Watchers(world)
