import type { Ms } from '../../src/base/records/common'
import type { DataType, ServerFrame } from '../../src/base/records/stream'
import type { StreamSocket } from '../session/sessions'
import { MINUTE } from '../seed/days'
import type { World } from '../world'
import type { Contents } from './source'

type Reply = ServerFrame['replies'][number]

/** A set of data that a socket wants to hear of; the app may ask for it several times over. */
interface Watch {
  dataType: DataType
  read: (since: Ms) => Contents
  send: (reply: Reply) => void
  told: Contents
  count: number
}

/** More changed desks or rooms than this go as a whole new list. */
const LONGEST_PATCH = 20

const deepEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** What to tell somebody who has been told of something else; null when nothing is new. */
function news(dataType: DataType, told: Contents, now: Contents): Reply | null {
  if (dataType === 'desk' || dataType === 'room') {
    const before = told.entries as unknown[]
    const changed = (now.entries as unknown[]).filter((entry, i) => !deepEqual(entry, before[i]))
    if (changed.length === 0) return null
    if (changed.length <= LONGEST_PATCH)
      return { dataType, actionStr: 'PATCH', responseMap: { ...now, entries: changed } }
  }
  return deepEqual(told, now) ? null : { dataType, actionStr: 'CHANGED', responseMap: now }
}

/** Who hears of what. Instead of working out whom a change concerns, everybody's data are read again and compared. */
class Watchers {
  /** Milliseconds between an accepted action and its push. */
  pushDelay = 50
  /** How often something has changed so far. */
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

  /** To be called after every change that somebody may see on the stream. */
  changed(): void {
    this.changes++
    setTimeout(() => this.#tell(this.world.clock.now()), this.pushDelay).unref()
  }

  /** Sensors, check-ins and bookings that run out: the passing of time changes something each minute. */
  #tick(): void {
    const { clock } = this.world
    this.#isTicking = this.#sockets.size > 0
    if (!this.#isTicking) return
    clock.after(MINUTE - (clock.now() % MINUTE), () => {
      // A test may let hours pass at once; then only the end counts.
      clearImmediate(this.#soon)
      this.#soon = setImmediate(() => {
        this.#tell(this.#checked)
        this.#checked = clock.now()
      })
      this.#tick()
    })
  }

  #tell(since: Ms): void {
    for (const watches of this.#sockets.values())
      for (const watch of watches.values()) {
        const now = watch.read(since)
        const reply = news(watch.dataType, watch.told, now)
        watch.told = now
        if (reply) watch.send(reply)
      }
  }
}

export const createWatchers = (world: World) => new Watchers(world)
