/*
 * Checks Back, replacing navigation and leave guards against the real browser history of the test
 * environment. The tests compare the history length, the address and the recorded calls, and the
 * phone app's routes appear in the hash.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { createRouter } from './router'
import { goBack } from './back-navigation'

test('going back without history replaces the current entry with the home page', () => {
  setActivePinia(createPinia())
  const go = vi.fn()
  const back = vi.spyOn(history, 'back').mockReturnValue()
  goBack({ go })
  expect(go).toHaveBeenCalledExactlyOnceWith('app.home', expect.anything(), { location: 'replace' })
  // The added entry raises the history length above 1, so the second call uses history.back and go
  // stays at one call.
  history.pushState(null, '', '/app/more/about')
  goBack({ go })
  expect([go.mock.calls.length, back.mock.calls.length]).toEqual([1, 1])
  back.mockRestore()
})

test('a replacing navigation adds no history entry in the phone app', async () => {
  setActivePinia(createPinia())
  const router = createRouter({ isMobileApp: true, onPageLoadError: () => {} })
  await router.go('app.more.rate')
  const before = history.length
  await router.go('app.more.about', {}, { location: 'replace' })
  expect([location.hash, history.length]).toEqual(['#/app/more/about', before])
})

test('a leave guard blocks navigation and Back without losing history, but allows search parameter changes', async () => {
  setActivePinia(createPinia())
  useCurrentFeatures().known = true
  const guarded = createRouter({ isMobileApp: true, onPageLoadError: () => {} })
  await guarded.listenWhenReady()
  await guarded.go('app.more.about')
  await guarded.go('app.more.rate')
  const mayLeave = vi.fn(() => false)
  const removeGuard = guarded.guardLeave(mayLeave)
  // Going home closes the page and asks the guard. Changing the search term closes nothing, so the
  // guard is not asked.
  expect([await guarded.go('app.home'), await guarded.go('app.more.rate', { term: '' })]).toEqual([false, true])
  history.back()
  // The second guard call comes from Back, after which the page's address is restored.
  await vi.waitFor(() => expect([mayLeave.mock.calls.length, location.hash]).toEqual([2, '#/app/more/rate']))
  removeGuard()
  // Reaching the earlier page shows that the blocked Back did not overwrite its entry.
  history.back()
  await vi.waitFor(() => expect(guarded.current.name).toBe('app.more.about'))
})
