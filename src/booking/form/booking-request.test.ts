import { expect, onTestFinished, test, vi } from 'vitest'
import { ref } from 'vue'
import { on } from '../../base/events'
import { StreamError } from '../../data/stream/messages'
import { websocketService } from '../../data/stream/websocket-service'
import { sendBookingRequest } from './booking-request'
import { showFailureToast } from './failure-toast'

test('resolves true without a response once the live data show the change', async () => {
  const isApplied = ref(false)
  const onSuccess = vi.fn()
  const request = () => new Promise(() => {})
  const outcome = sendBookingRequest({ request, isApplied: () => isApplied.value, onSuccess, onFailure: vi.fn() })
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

test.each<
  [string, { refresh?: 'fails'; isApplied?: boolean; rejection?: StreamError; isCancellation?: boolean }, string]
>([
  ['succeeds if the refreshed data show the result', { isApplied: true }, 'success'],
  ['fails if they do not', { isApplied: false }, 'failure'],
  ['has an unknown outcome if the data cannot show it', {}, 'unknown'],
  ['has an unknown outcome if the refresh fails', { refresh: 'fails', isApplied: false }, 'unknown'],
  [
    'succeeds if the server refuses to cancel a booking that is gone',
    { rejection: new StreamError('CANCEL_FAIL'), isCancellation: true, isApplied: true },
    'success',
  ],
])('a request without a response %s', async (_, given, expected) => {
  const { refresh, isApplied, rejection = new StreamError('Server timeout'), isCancellation = false } = given
  const isRefreshed = { value: false }
  vi.spyOn(websocketService, 'doAction').mockImplementationOnce(() => {
    isRefreshed.value = true
    return refresh ? Promise.reject(new StreamError('Server timeout')) : Promise.resolve([])
  })
  const outcomes: string[] = []
  await sendBookingRequest({
    request: () => Promise.reject(rejection),
    isApplied: () => (isRefreshed.value ? isApplied : false),
    isCancellation,
    onSuccess: () => outcomes.push('success'),
    onFailure: () => outcomes.push('failure'),
    onUnknown: () => outcomes.push('unknown'),
  })
  expect(outcomes).toEqual([expected])
})

const long = 'x'.repeat(56)
test.each([
  [{}, 'Oops', 'Contact support'],
  [{ errorMessage: 'Taken', errorDescription: 'By <b>' }, 'Taken', 'By &lt;b&gt;'],
  [{ errorMessage: long }, 'Oops', long],
])('the failure %j has the toast title %s', (failure, title, description) => {
  const onToast = vi.fn()
  onTestFinished(on('toast.showToast', onToast))
  showFailureToast('failed', { title: 'Oops', description: 'Contact support' }, failure)
  expect(onToast).toHaveBeenCalledWith(expect.objectContaining({ title, description }))
})
