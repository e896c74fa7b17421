import { onScopeDispose, readonly, ref } from 'vue'

/** Counts whole seconds down to 0. It is calculated from its end time, because timers pause while a phone sleeps. */
export function useCountdown(onEnd: () => void) {
  const secondsLeft = ref(0)
  let timer: number | undefined

  function tick(endsAt: number) {
    const left = endsAt - Date.now()
    secondsLeft.value = Math.max(Math.ceil(left / 1000), 0)
    if (left <= 0) onEnd()
    else timer = window.setTimeout(() => tick(endsAt), left % 1000 || 1000)
  }

  function start(seconds: number) {
    clearTimeout(timer)
    tick(Date.now() + seconds * 1000)
  }

  onScopeDispose(() => clearTimeout(timer))
  return { secondsLeft: readonly(secondsLeft), start }
}
