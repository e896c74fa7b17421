/*
 * Checks how `sendBookingRequest` settles when a response is missing, refused or overtaken by the
 * live data, and which texts `showFailureToast` picks. Requests are hand-made promises and
 * `isApplied` plays the live data.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { ref } from 'vue'
import { on } from '../../base/events'
import { passTenSeconds } from '../../base/fake-server'
import { StreamError } from '../../data/stream/messages'
import { sendBookingRequest } from './booking-request'
import { showFailureToast } from './failure-toast'

afterEach(() => vi.useRealTimers())

test('resolves true without a response once the live data show the change', async () => {
  const isApplied = ref(false)
  const onSuccess = vi.fn()
  // Never settles, so only the watcher on `isApplied` can win the race.
  const request = () => new Promise(() => {})
  const outcome = sendBookingRequest({ request, isApplied: () => isApplied.value, onSuccess, onFailure: vi.fn() })
  // The call above ran synchronously up to its `Promise.race`, so the watcher already exists. Had
  // the flag been true before the call, no watcher would be created and the outcome would stay
  // pending.
  isApplied.value = true
  expect(await outcome).toBe(true)
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('reports an error response even if the live data already matched before the request', async () => {
  const onFailure = vi.fn()
  const request = () => Promise.reject(new StreamError('RESERVE_FAIL', { errorMessage: 'Taken' }))
  expect(await sendBookingRequest({ request, isApplied: () => true, onFailure })).toBe(false)
  expect(onFailure).toHaveBeenCalledWith({ errorMessage: 'Taken' })
})

test.each<[string, { canRefresh?: boolean; isApplied?: boolean; isCancellation?: boolean }, string]>([
  ['without a response succeeds if the refreshed data show the result', { isApplied: true }, 'success'],
  ['without a response has an unknown outcome if they do not, because it may follow', { isApplied: false }, 'unknown'],
  ['without a response has an unknown outcome if the data cannot show it', {}, 'unknown'],
  [
    'without a response has an unknown outcome if the refresh fails',
    { canRefresh: false, isApplied: false },
    'unknown',
  ],
  ['succeeds if it cancels a booking that is already gone', { isCancellation: true, isApplied: true }, 'success'],
])('a request %s', async (_, { canRefresh = true, isApplied, isCancellation = false }, expected) => {
  vi.useFakeTimers()
  const timeout = new StreamError('Server timeout')
  // A plain object, not a ref, so changing it triggers no watcher. Success can therefore come only
  // from the check made after the refresh.
  const isRefreshed = { value: false }
  const outcomes: string[] = []
  const result = sendBookingRequest({
    request: () => Promise.reject(isCancellation ? new StreamError('CANCEL_FAIL') : timeout),
    isApplied: () => (isRefreshed.value ? isApplied : false),
    isCancellation,
    refresh: () => (canRefresh ? Promise.resolve(void (isRefreshed.value = true)) : Promise.reject(timeout)),
    onSuccess: () => outcomes.push('success'),
    onFailure: () => outcomes.push('failure'),
    onUnknown: () => outcomes.push('unknown'),
  })
  await passTenSeconds()
  await result
  // Comparing the whole list also proves that exactly one callback ran, and only once.
  expect(outcomes).toEqual([expected])
})

/**
 * Longer than `toastLimits.title`, so the message moves to the description and the general title
 * stays. Raising that limit to 56 or more would break the last case.
 */
const long = 'x'.repeat(56)
test.each([
  [{}, 'Oops', 'Contact support'],
  [{ errorMessage: 'Taken', errorDescription: 'By <b>' }, 'Taken', 'By &lt;b&gt;'],
  [{ errorMessage: long }, 'Oops', long],
])('the failure %j has the toast title %s', (failure, title, description) => {
  const onToast = vi.fn()
  // `on` returns the function that removes the listener, so later cases do not reach this mock.
  onTestFinished(on('toast.showToast', onToast))
  showFailureToast('failed', { title: 'Oops', description: 'Contact support' }, failure)
  expect(onToast).toHaveBeenCalledWith(expect.objectContaining({ title, description }))
})
