import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { emit } from '../../base/events'
import { useLoading } from './use-loading'

const isPlaceOpen = ref(false)
const current = { name: '' }
let begin: (transition: unknown) => void

/** Begins a change of screen; what it returns ends it. */
function leaveFor(name: string, { exiting = [current.name], entering = [name] } = {}) {
  const states = (names: string[]) => () => names.map(each => ({ name: each }))
  let settle: (isRefused?: boolean) => void
  const promise = new Promise<void>((resolve, reject) => {
    settle = isRefused => {
      if (isRefused) return reject(new Error('refused'))
      current.name = name
      resolve()
    }
  })
  begin({ to: () => ({ name }), exiting: states(exiting), entering: states(entering), promise })
  return settle!
}

/** What the bar shows after so long. */
function open() {
  const router = { current, onStart: (listener: typeof begin) => ((begin = listener), () => {}) }
  const loadingService = { isStateLoadingData: (name: string) => name === 'app.location' && isPlaceOpen.value }
  const bar = effectScope().run(() => useLoading(router as never, loadingService))!
  return async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds)
    return bar.loading.value && bar.section.value
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  isPlaceOpen.value = false
  current.name = 'app.home'
})

test('the bar stays until the page knows its place, and a little longer', async () => {
  const barAfter = open()
  isPlaceOpen.value = true
  leaveFor('app.location')()
  expect(await barAfter(5000)).toBe('location')
  isPlaceOpen.value = false
  expect(await barAfter(1400)).toBe('location')
  leaveFor('app.rooms.book')()
  expect(await barAfter(1400)).toBe('rooms')
  expect(await barAfter(200)).toBe(false)
})

test('a page that fails ends the bar, one that was overtaken does not', async () => {
  const barAfter = open()
  const overtaken = leaveFor('app.temperature')
  const refused = leaveFor('app.more.about')
  overtaken(true)
  expect(await barAfter(5000)).toBe('more')
  refused(true)
  expect(await barAfter(1600)).toBe(false)
})

test('what opens over a page shows no bar, a change of place does', async () => {
  const barAfter = open()
  leaveFor('app.home', { exiting: [], entering: [] })()
  leaveFor('app.home.panel', { exiting: [] })()
  expect(await barAfter(0)).toBe(false)
  emit('LoaderBar.start')
  expect(await barAfter(5000)).toBe('home')
  emit('LoaderBar.success')
  expect(await barAfter(1600)).toBe(false)
})
