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

/** Calls the listeners synchronously, in registration order. A listener that throws does not affect the others. */
export function emit<K extends keyof Events>(name: K, ...data: Events[K] extends undefined ? [] : [Events[K]]): void {
  for (const handler of [...(handlers.get(name) ?? [])]) {
    try {
      ;(handler as Handler<K>)(data[0] as Events[K])
    } catch (error) {
      // Rethrown asynchronously so that it reaches the console and error reporting as an uncaught error.
      setTimeout(() => {
        throw error
      })
    }
  }
}
