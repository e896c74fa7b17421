/*
 * Shows that the first call replaces the current entry with the home page, whereas after one
 * `pushState` the next call uses `history.back` and leaves `go` alone.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { goBack } from './way-back'

test('from a screen that a link opened the way back leads home, without keeping it', () => {
  setActivePinia(createPinia())
  const go = vi.fn()
  const back = vi.spyOn(history, 'back').mockReturnValue()
  goBack({ go })
  expect(go).toHaveBeenCalledExactlyOnceWith('app.home', expect.anything(), { location: 'replace' })
  history.pushState(null, '', '/app/more/about')
  goBack({ go })
  expect([go.mock.calls.length, back.mock.calls.length]).toEqual([1, 1])
})
