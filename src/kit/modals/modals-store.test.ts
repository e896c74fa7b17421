/*
 * Exercises the dialog queue through the store alone, without rendering anything. Each test
 * activates a fresh Pinia, so no queued request carries over. The store works synchronously, which
 * lets every expectation follow its call directly.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { useModals } from './modals-store'

const props = { title: 'Title', text: 'Text', buttonPositive: 'Yes', buttonNegative: 'No' }

// Columns: the method that ends the dialog, the expected callback calls, and whether closing is
// tracked. `hide` rejects with null, while `close` goes straight to `remove` and so skips both the
// callbacks and the tracking.
test.each([
  ['resolve', [['yes', 'answer']], true],
  ['reject', [['no', 'answer']], true],
  ['hide', [['no', null]], true],
  ['close', [], false],
] as const)('after "%s" the next dialog shows', (end, expectedCalls, isTracked) => {
  setActivePinia(createPinia())
  const modals = useModals()
  const callback = vi.fn()
  const tracked: string[] = []
  const unsubscribe = on('tracker.trackEvent', ({ eventName }) => void tracked.push(eventName))
  const request = {
    props,
    resolve: (value: unknown) => void callback('yes', value),
    reject: (value: unknown) => void callback('no', value),
  }

  modals.show({ name: 'gallery-question', ...request })
  modals.show({ name: 'gallery-takeover', props })
  // Refused, because a request of that name is already queued. Were it accepted, the queue would
  // not be empty after the final `hide()`.
  modals.show({ name: 'gallery-question', props })
  if (end === 'hide' || end === 'close') modals[end]()
  else modals[end]('answer')
  expect(callback.mock.calls).toEqual(expectedCalls)
  // "Modal Opened" appears once: `show` tracks it only when the queue is empty, not when the
  // takeover moves up.
  expect(tracked).toEqual(isTracked ? ['Modal Opened', 'Modal Closed'] : ['Modal Opened'])
  expect(modals.activeModal?.name).toBe('gallery-takeover')

  modals.hide()
  expect(modals.activeModal).toBeUndefined()
  unsubscribe()
})

test('hiding a dialog that is still queued removes it and keeps the active one', () => {
  setActivePinia(createPinia())
  const modals = useModals()
  modals.show({ name: 'gallery-question', props })
  modals.show({ name: 'gallery-takeover', props })
  modals.hide({ name: 'gallery-takeover' })
  expect(modals.activeModal?.name).toBe('gallery-question')
  modals.hide()
  expect(modals.activeModal).toBeUndefined()
})

test('a dialog closes even if its resolve callback throws', () => {
  setActivePinia(createPinia())
  const modals = useModals()
  const resolve = () => {
    throw new Error('full')
  }
  modals.show({ name: 'gallery-question', props, resolve })
  // The error still reaches the caller, since `settle` removes the request in a `finally` block.
  expect(() => modals.resolve()).toThrow('full')
  expect(modals.activeModal).toBeUndefined()
})
