import { onScopeDispose } from 'vue'

const IDLE_TIME = 30_000
const ACTIVITY_EVENTS = ['click', 'touchstart', 'wheel', 'keydown']

/** Calls `reset` after a period of inactivity. The timer starts only with the first user interaction. */
export function useIdleReset(reset: () => void) {
  const listeners = new AbortController()
  let timer: number | undefined
  function restartTimer() {
    clearTimeout(timer)
    timer = window.setTimeout(reset, IDLE_TIME)
  }

  for (const type of ACTIVITY_EVENTS)
    document.addEventListener(type, restartTimer, { capture: true, passive: true, signal: listeners.signal })
  onScopeDispose(() => {
    listeners.abort()
    clearTimeout(timer)
  })
}
