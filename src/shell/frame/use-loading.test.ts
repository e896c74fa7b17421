/*
 * Tests when `useLoading` shows and hides the loader bar, using fake timers and a fake router.
 * `open` must run before `startTransition`, because it captures the listener that `useLoading`
 * registers and that each fake transition is sent to. The tests then settle transitions by hand
 * and advance the clock around the delay of 1500 ms.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { emit } from '../../base/events'
import { useLoading } from './use-loading'

const isLocationLoading = ref(false)
const current = { name: '' }
let emitStart: (transition: unknown) => void

/** Starts a fake transition. Returns a function that resolves it, or rejects it when passed true. */
function startTransition(name: string, { exiting = [current.name], entering = [name] } = {}) {
  const states = (names: string[]) => () => names.map(each => ({ name: each }))
  let settle: (shouldReject?: boolean) => void
  const promise = new Promise<void>((resolve, reject) => {
    settle = shouldReject => {
      if (shouldReject) return reject(new Error('refused'))
      // The name changes only on success, so a rejected transition leaves the router on its former
      // screen.
      current.name = name
      resolve()
    }
  })
  emitStart({ to: () => ({ name }), exiting: states(exiting), entering: states(entering), promise })
  return settle!
}

/** Sets up the bar. Returns a function that advances time and gives the loading section, or false if hidden. */
function open() {
  const router = { current, onStart: (listener: typeof emitStart) => ((emitStart = listener), () => {}) }
  const loadingService = { isStateLoadingData: (name: string) => name === 'app.location' && isLocationLoading.value }
  const bar = effectScope().run(() => useLoading(router as never, loadingService))!
  return async (milliseconds: number) => {
    // The async variant also lets promise callbacks run, so the end of a transition is noticed
    // even when advancing by 0 ms.
    await vi.advanceTimersByTimeAsync(milliseconds)
    return bar.loading.value && bar.section.value
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  isLocationLoading.value = false
  current.name = 'app.home'
})

// At 1400 ms the bar is still within its delay, and the new transition cancels that timer. The
// delay starts again, so the bar remains after another 1400 ms and is gone at 1600 ms.
test('shows the bar until 1.5 seconds after the location data has loaded', async () => {
  const barAfter = open()
  isLocationLoading.value = true
  startTransition('app.location')()
  expect(await barAfter(5000)).toBe('location')
  isLocationLoading.value = false
  expect(await barAfter(1400)).toBe('location')
  startTransition('app.rooms.book')()
  expect(await barAfter(1400)).toBe('rooms')
  expect(await barAfter(200)).toBe(false)
})

test('hides the bar after a failed transition, but not after a superseded one', async () => {
  const barAfter = open()
  const superseded = startTransition('app.temperature')
  const failing = startTransition('app.more.about')
  // Were this older rejection not ignored, the bar would hide 1500 ms later, although the newer
  // transition is still running.
  superseded(true)
  expect(await barAfter(5000)).toBe('more')
  failing(true)
  expect(await barAfter(1600)).toBe(false)
})

test('shows no bar for a panel opening over a page, but shows it between the LoaderBar events', async () => {
  const barAfter = open()
  startTransition('app.home', { exiting: [], entering: [] })()
  startTransition('app.home.panel', { exiting: [] })()
  expect(await barAfter(0)).toBe(false)
  emit('LoaderBar.start')
  expect(await barAfter(5000)).toBe('home')
  emit('LoaderBar.success')
  expect(await barAfter(1600)).toBe(false)
})
