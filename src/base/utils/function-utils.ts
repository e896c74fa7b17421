/**
 * Spares a function a burst of calls. One that comes too early waits so many milliseconds; the newest takes its place,
 * so that the last call always counts.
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
