import { effectScope, watch } from 'vue'

/** Returns a function whose promise resolves with the getter's first truthy value. There is no timeout. */
export const dataWhenAvailable =
  <T>(getter: () => T) =>
  () =>
    new Promise<NonNullable<T>>(resolve => {
      // Detached, so that the watcher survives when the calling component unmounts.
      const scope = effectScope(true)
      const settle = (value: T) => {
        if (!value) return
        scope.stop()
        resolve(value)
      }
      scope.run(() => watch(getter, settle, { immediate: true }))
    })

interface CollapserOptions<T, Data> {
  /** Whether a call starts a new request even though one is in flight. */
  overrideIf?: boolean | ((data: Data) => boolean)
  promise: (data: Data) => Promise<T>
}

/**
 * Deduplicates requests: calls made while one is in flight share its promise. After an override, callers waiting for
 * the older request receive the newer request's result.
 */
export function promiseCollapser<T, Data = void>(
  config: CollapserOptions<T, Data> | (() => CollapserOptions<T, Data>),
) {
  let running: { overridden: boolean } | undefined
  let shared: Promise<T>
  let latestOverride: Promise<T>

  return (data: Data, override = false): Promise<T> => {
    const { overrideIf = false, promise } = typeof config === 'function' ? config() : config
    const overrides = override || (typeof overrideIf === 'function' ? overrideIf(data) : overrideIf)
    if (running && !overrides) return shared

    if (running) running.overridden = true
    const request = (running = { overridden: false })
    const start = async () => promise(data)
    shared = start()
      .then(result => (request.overridden ? latestOverride : result))
      .finally(() => {
        if (running === request) running = undefined
      })
    if (overrides) latestOverride = shared
    return shared
  }
}
