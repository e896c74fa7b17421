/*
 * Drives a new `ToastService` per test on a fake clock and checks which toast is on screen at
 * given moments. Toasts enter through `showToast()` or through events, which reach the service
 * because `listen()` is called before each test. The expected times follow from the service's
 * constants: a toast leaves 250 ms after its duration, its promise settles 250 ms after that, and
 * the next toast comes 500 ms after the previous one left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, on } from '../../base/events'
import { modalizer } from '../modals/modalizer'
import { ToastService, type ToastConfig } from './toast-service'

let toasts: ToastService
let unsubscribers: (() => void)[]
const tracked = vi.fn()
const shown = () => toasts.toast?.id
/**
 * The id doubles as the title, since a toast needs a title or a description; `config` can override
 * both.
 */
const show = (id: string, config: Partial<ToastConfig> = {}) => toasts.showToast({ id, title: id, ...config })
const okButton = { text: 'OK', action: 'toastApprove' }

/**
 * The getter is mocked before the event is sent, because the service reads `document.hidden`
 * inside its handler.
 */
function setHidden(hidden: boolean) {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  toasts = new ToastService()
  unsubscribers = [toasts.listen(), on('tracker.trackEvent', event => void tracked(event))]
})
// Without unsubscribing, services from earlier tests would still react to `visibilitychange`.
// `tracked` is shared by the whole file, so its calls are cleared to keep call numbers right.
afterEach(() => {
  unsubscribers.forEach(unsubscribe => unsubscribe())
  vi.useRealTimers()
  vi.restoreAllMocks()
  tracked.mockClear()
})

test('shows toasts in order, each for its duration, and drops consecutive duplicates', async () => {
  const first = show('first')
  void show('first')
  void show('second', { duration: 1000 })
  void show('second')
  void show('third')
  const onClosed = vi.fn()
  void first.then(onClosed)

  // `first` leaves at 6000 + 250 = 6250 and `second` follows 500 later, at 6750. With its duration
  // of 1000 it leaves at 8000, so `third` runs from 8500 to 14750. A duplicate that was not
  // dropped would shift these times.
  const moments: [number, string | undefined][] = [
    [0, 'first'],
    [6249, 'first'],
    [6250, undefined],
    [6749, undefined],
    [6750, 'second'],
    [8000, undefined],
    [8500, 'third'],
    [14750, undefined],
    [20000, undefined],
  ]
  const start = Date.now()
  for (const [moment, id] of moments) {
    // The moments count from the start, so the clock advances only by what is left until the next
    // one.
    await vi.advanceTimersByTimeAsync(start + moment - Date.now())
    expect([moment, shown()]).toEqual([moment, id])
  }
  expect(onClosed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ action: 'toastTimeout' }))
  // Call 1 is the opening of `first`. Its closing is tracked at 6500, before `second` opens at
  // 6750.
  expect(tracked).toHaveBeenNthCalledWith(2, {
    eventName: 'Toast Closed',
    properties: {
      'Toast ID': 'first',
      Interactive: false,
      Ephemeral: true,
      Style: undefined,
      'Toast Result': 'Timeout',
      'Closed Automatically': true,
      'Seconds On Screen': 6.25,
    },
  })
})

test('a toast with buttons stays until a button is pressed', async () => {
  const result = show('question', { buttons: [okButton] })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toBe('question')
  // An id that matches no toast must leave the current one alone.
  toasts.hideToast('another', okButton)
  toasts.hideToast('question', { ...okButton, modal: 'contactSupportModal' })
  // The promise resolves and the modal opens only after the slide-out of 250 ms.
  await vi.advanceTimersByTimeAsync(250)
  expect(await result).toMatchObject({ ...okButton, toast: { id: 'question', onScreen: 60_000 } })
  expect(modalizer('contactSupportModal').isWanted).toBe(true)
})

test('a toast that was hidden early gets its full duration when it is shown again', async () => {
  void show('again')
  await vi.advanceTimersByTimeAsync(5000)
  toasts.hideToast('again', okButton)
  // Accepted although the id is the same: the earlier toast has left the screen and the queue is
  // empty, so there is nothing to repeat.
  void show('again')
  // The toast returns after 500 ms. Had the first timer survived, it would fire 1250 ms after the
  // early hiding and close this toast by its id.
  await vi.advanceTimersByTimeAsync(500 + 6249)
  expect(shown()).toBe('again')
})

test('a toast that stays gives way to those that hide automatically, and then comes back', async () => {
  const onClosed = vi.fn()
  void show('stays', { buttons: [okButton] }).then(onClosed)
  void show('also stays', { ephemeral: false })
  await vi.advanceTimersByTimeAsync(1000)
  void show('failed')
  void show('failed')
  void show('booked')

  // `failed` takes the place of `stays` at once, but appears only after the gap of 500. It leaves
  // at 6750, `booked` runs from 7250 to 13500, and `stays` returns at 14000, ahead of `also
  // stays`, because it is put back at the front of its queue.
  const moments: [number, string | undefined][] = [
    [0, undefined],
    [500, 'failed'],
    [7250, 'booked'],
    [14_000, 'stays'],
    [60_000, 'stays'],
  ]
  const start = Date.now()
  for (const [moment, id] of moments) {
    await vi.advanceTimersByTimeAsync(start + moment - Date.now())
    expect([moment, shown()]).toEqual([moment, id])
  }
  // Giving way is not closing, so the promise is still open.
  expect(onClosed).not.toHaveBeenCalled()
  toasts.hideToast('stays', okButton)
  await vi.advanceTimersByTimeAsync(500)
  expect(shown()).toBe('also stays')

  setHidden(true)
  void show('unseen')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown(), 'on a hidden page').toBe('also stays')
  setHidden(false)
  // Two gaps of 500 ms: after the first, `also stays` is taken off the screen; after the second,
  // `unseen` is shown.
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toBe('unseen')
  toasts.hideToast('also stays', okButton)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown(), 'a waiting toast can be hidden').toBeUndefined()
})

test('toasts that stay and differ in their text all show, unless the user has seen the earlier one', async () => {
  const sent = (number: number) => show('sent', { description: `ID ${number}`, ephemeral: false })
  const text = () => toasts.toast?.description
  emit('toast-service.pause', 'form')
  // While paused, nothing has been on screen, so hiding with `onlySeen` removes nothing. ID 2 is
  // queued because its text differs from ID 1, and the second ID 2 is dropped as a repeat.
  for (const number of [1, 2, 2]) {
    toasts.hideToast('sent', okButton, true)
    void sent(number)
  }
  emit('toast-service.resume', 'form')
  await vi.advanceTimersByTimeAsync(500)
  expect(text()).toBe('ID 1')
  // ID 1 has now been on screen, so the same call closes it.
  toasts.hideToast('sent', okButton, true)
  await vi.advanceTimersByTimeAsync(500)
  expect(text()).toBe('ID 2')
  toasts.hideToast('sent', okButton)
  await vi.advanceTimersByTimeAsync(500)
  // A third toast would show here if the repeated ID 2 had been queued.
  expect(text()).toBeUndefined()
})

test.each([
  [{ title: 'x'.repeat(56) }, 'toast title is too long'],
  [{ description: 'x'.repeat(151) }, 'toast description is too long'],
  [{ title: ' ' }, 'toast must have title or description'],
  [{ id: '' }, 'invalid toast id'],
])('showToast throws for %o', (config, message) => {
  // The configuration is checked before the promise is created, so the call throws instead of
  // returning a rejected promise.
  expect(() => show('refused', config)).toThrow(message)
  // Whitespace is collapsed before the length is checked: 27 times `x ` plus the last `x` gives 55
  // characters, exactly the limit.
  void show('fits', { title: ` ${'x '.repeat(27)}   x ` })
  expect(shown()).toBe('fits')
})

test('the show event truncates long texts instead of throwing', () => {
  emit('toast.showToast', { id: 'long', title: `${'x'.repeat(53)}😀 and more`, description: 'word '.repeat(40) })
  // Cutting at 54 leaves half of the emoji, which is removed too, so 53 letters and the ellipsis
  // remain.
  expect(toasts.toast?.title).toBe(`${'x'.repeat(53)}…`)
  expect(toasts.toast?.description).toHaveLength(150)
})

test('toasts are held while paused, and a persistent toast reappears on resume', async () => {
  const brief = show('brief')
  emit('toast-service.pause', 'menu')
  await vi.advanceTimersByTimeAsync(250)
  // Pausing closes a toast that hides automatically for good, as if its time had run out.
  expect((await brief).action).toBe('toastTimeout')
  void show('stays', { buttons: [okButton] })
  await vi.advanceTimersByTimeAsync(500)
  expect(shown()).toBeUndefined()
  emit('toast-service.resume', 'menu')
  await vi.advanceTimersByTimeAsync(500)
  expect(shown()).toBe('stays')
  emit('toast-service.pause', 'menu')
  emit('toast-service.pause', 'dialog')
  // Pauses are kept as a set of names, so one resume undoes both `dialog` pauses, while `menu`
  // still holds the toasts back.
  emit('toast-service.pause', 'dialog')
  expect(shown()).toBeUndefined()
  emit('toast-service.resume', 'dialog')
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toBeUndefined()
  emit('toast-service.resume', 'menu')
  await vi.advanceTimersByTimeAsync(500)
  expect(shown()).toBe('stays')
})

test('while the page is hidden, new toasts are held; the current toast restarts its timer on return', async () => {
  void show('seen')
  await vi.advanceTimersByTimeAsync(3000)
  setHidden(true)
  void show('unseen')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toBe('seen')
  setHidden(false)
  // The 3000 ms before the page was hidden do not count: the timer starts again at 6250.
  await vi.advanceTimersByTimeAsync(6249)
  expect(shown()).toBe('seen')
  // 6249 + 501 = 6750: the hiding at 6250 plus the gap of 500.
  await vi.advanceTimersByTimeAsync(501)
  expect(shown()).toBe('unseen')
})
