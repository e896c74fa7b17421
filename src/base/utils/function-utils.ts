/**
 * Limits how often `run` is called. A call within `pause` ms of the last run is delayed by `pause` and is replaced by
 * any newer call, so the last call always runs.
 */
export function throttle<Args extends unknown[]>(run: (...args: Args) => void, pause = 250) {
  let lastRun = -Infinity
  let waiting: ReturnType<typeof setTimeout> | undefined

  return (...args: Args) => {
    const now = Date.now()
    const runNow = () => {
      lastRun = now
      run(...args)
    }
    clearTimeout(waiting)
    if (now < lastRun + pause) waiting = setTimeout(runNow, pause)
    else runNow()
  }
}

/** Runs the function with the newest arguments once no call has come for `wait` ms. `cancel` drops a waiting call. */
export function debounce<Args extends unknown[]>(run: (...args: Args) => void, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  const debounced = (...args: Args) => {
    cancel()
    timer = setTimeout(() => run(...args), wait)
  }
  return Object.assign(debounced, { cancel })
}

/** Returns a function that calls `run` only the first time, and always returns that result. */
export function once<T>(run: () => T): () => T {
  let cached: { result: T } | undefined
  return () => (cached ??= { result: run() }).result
}
