import { effectScope, watch } from 'vue'

/** Makes a function that waits for the first truthy value, for as long as it takes. */
export const dataWhenAvailable =
  <T>(getter: () => T) =>
  () =>
    new Promise<NonNullable<T>>(resolve => {
      // Detached: it must not end with the component that happens to ask.
      const scope = effectScope(true)
      const settle = (value: T) => {
        if (!value) return
        scope.stop()
        resolve(value)
      }
      scope.run(() => watch(getter, settle, { immediate: true }))
    })

interface CollapserOptions<T, Data> {
  /** Whether a call starts afresh although a request is under way. */
  overrideIf?: boolean | ((data: Data) => boolean)
  promise: (data: Data) => Promise<T>
}

/**
 * Keeps at most one request of a kind under way: calls meanwhile share it. After an override, whoever waits for the
 * older request gets the newer one's result.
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
