import { onScopeDispose } from 'vue'

/** Every event of the app by name; each module adds its own rows by declaration merging. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Events {}

type Handler<K extends keyof Events> = (data: Events[K]) => void
const handlers = new Map<string, Set<(data: never) => void>>()

/** Adds a listener. Returns an unsubscribe function. */
export function on<K extends keyof Events>(name: K, handler: Handler<K>): () => void {
  const listeners = handlers.get(name) ?? new Set()
  handlers.set(name, listeners.add(handler))
  return () => {
    listeners.delete(handler)
  }
}

/** Adds a listener for the life of the current component or effect scope. */
export function useEvent<K extends keyof Events>(name: K, handler: Handler<K>): void {
  onScopeDispose(on(name, handler))
}

/** Runs the handlers at once, in the order in which they came. One that fails is its own business. */
export function emit<K extends keyof Events>(name: K, ...data: Events[K] extends undefined ? [] : [Events[K]]): void {
  for (const handler of [...(handlers.get(name) ?? [])]) {
    try {
      ;(handler as Handler<K>)(data[0] as Events[K])
    } catch (error) {
      // Reaches the console and the error reports, as if nobody had caught it.
      setTimeout(() => {
        throw error
      })
    }
  }
}
