/*
 * Checks websocketService from the outside, against a fake stream that opens and drops sockets,
 * records the frames sent and plays the server. Subscriptions and actions go into the service
 * singleton, and the assertions look at frames, settled promises, listener calls and the number of
 * sockets. Time is simulated, so timeouts, pings and reconnect delays run only when a test
 * advances the clock. The tests share one service, so its state has to be reset after each of
 * them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeStream } from './fake-stream'
import { StreamError, type Message } from './messages'
import { websocketService } from './websocket-service'

let stream: ReturnType<typeof fakeStream>

beforeEach(() => {
  vi.useFakeTimers()
  stream = fakeStream()
})
afterEach(() => {
  // Clears the service's timers while the fake clock that issued them is still installed. It also
  // rejects requests that are still pending, so tests that leave one open attach a catch.
  websocketService.reset()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Gives one inner array per frame, so the expectations also show which messages travelled
 * together.
 */
const sentFrames = () =>
  stream.frames().map(frame => frame.map(({ actionStr, dataType }) => `${actionStr} ${dataType}`))
const noop = () => {}

test('sends queued requests on the first connection, except those that already timed out', async () => {
  const book = websocketService.doAction({ action: 'reserve', dataType: 'desk', params: { desk_id: 'd1' } })
  const failure = book.catch((error: Error) => error.message)
  // The first request has used 100 of its 120 seconds when the others are queued. Another 20
  // seconds expire it and leave the others 100, so only they are sent on connecting.
  await vi.advanceTimersByTimeAsync(100_000)
  const both = websocketService.doAction([
    { action: 'confirm', dataType: 'check_ins' },
    { action: 'cancel', dataType: 'room' },
  ])
  websocketService.subscribe('favorites', noop)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await failure).toBe('Server timeout')

  await stream.connect()
  expect(stream.sockets[0]!.url).toBe('ws://localhost:3000/wsapi/')
  // Both actions of one call share a frame. Waiting requests go out before the subscriptions, each
  // of which gets a frame of its own.
  expect(sentFrames()).toEqual([['confirm check_ins', 'cancel room'], ['retrieve favorites']])
  const [confirm, cancel] = stream.messages()
  // The replies come in reverse order, so they must be matched by transaction id. One failure
  // rejects the whole array call.
  stream.respond(cancel!, { errorMessage: 'Too late' }, 'CANCEL_FAIL')
  stream.respond(confirm!, {}, 'CONFIRMED')
  await expect(both).rejects.toMatchObject({ responseMap: { errorMessage: 'Too late' } })
})

test('a request whose socket has closed times out ten seconds after the reconnect', async () => {
  await stream.connect()
  const onFailure = vi.fn()
  websocketService.doAction({ action: 'reserve', dataType: 'room' }).catch(onFailure)
  stream.drop()
  // Still unsent when the socket reopens, so it goes out then. The reserve request was already
  // sent and is not repeated, which makes this one the first message after the reconnect.
  const queued = websocketService.doAction({ action: 'retrieve', dataType: 'user_reservations' })
  await stream.connect()
  stream.respond(stream.messages()[0]!, {}, 'RETRIEVED')
  await queued
  await vi.advanceTimersByTimeAsync(9000)
  expect(onFailure).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(onFailure).toHaveBeenCalledWith(new StreamError('Server timeout'))
})

test('after a reconnect resubscribes, does not resend actions, and notifies only of changed data', async () => {
  const received = vi.fn()
  websocketService.subscribe('user_reservations', received)
  const unsubscribe = websocketService.subscribe('check_ins', noop)
  await stream.connect()
  stream.respond(stream.messages()[0]!, { desk: [{ id: 'r1' }] })
  void websocketService.doAction({ action: 'reserve', dataType: 'desk' }).catch(noop)
  unsubscribe()
  // The second call finds the subscription already deleted and sends nothing.
  unsubscribe()
  expect(sentFrames().slice(2)).toEqual([['reserve desk'], ['unsubscribe check_ins']])

  stream.drop()
  await stream.connect()
  expect(sentFrames()).toEqual([['retrieve user_reservations']])
  stream.respond(stream.messages()[0]!, { desk: [{ id: 'r1' }] })
  // The repeated data is deeply equal to the cached data, so the listener stays at one call.
  expect(received).toHaveBeenCalledOnce()
  stream.drop()
  await stream.connect()
  stream.respond(stream.messages()[0]!, { desk: [] })
  expect(received).toHaveBeenLastCalledWith({ desk: [] })
})

test('delivers to each subscription only its own data set, and skips malformed replies', async () => {
  vi.spyOn(console, 'error').mockImplementation(noop)
  const subscribeToFloor = (floorId: string) => {
    const received: unknown[] = []
    websocketService.subscribe('desk', ({ entries }) => received.push(entries), { params: { floorId } })
    return received
  }
  const [second, third] = [subscribeToFloor('f2'), subscribeToFloor('f3')]
  await stream.connect()
  const [secondRequest, thirdRequest] = stream.messages()
  const desks = (floorId: string, entries: unknown) => ({ hashableMap: { floorId }, entries })
  // A subscription learns its data set from its first successful response. Until then no patch
  // matches it, so this one and the later one for f3 reach nobody.
  stream.push('desk', desks('f2', [{ id: 'd9' }]), 'PATCH')
  stream.respond(secondRequest!, desks('f2', [{ id: 'd1' }, { id: 'd2' }]))
  stream.push('desk', desks('f3', [{ id: 'd9' }]), 'PATCH')
  stream.respond(thirdRequest!, {}, 'RETRIEVE_FAIL')
  stream.sendFrame('{broken')
  const patch = { dataType: 'desk', actionStr: 'PATCH', responseMap: desks('f2', [{ id: 'd3' }, { id: 'd1', x: 1 }]) }
  // The null and the reply without an actionStr are skipped without losing the valid patch behind
  // them. That patch replaces d1 in place and appends d3, although it lists d3 first.
  stream.sendFrame({ replies: [null, { dataType: 'desk' }, patch] })
  // Differs from the cached data only in the order of keys, so there is no third delivery.
  stream.push('desk', desks('f2', [{ x: 1, id: 'd1' }, { id: 'd2' }, { id: 'd3' }]))
  expect(second).toEqual([
    [{ id: 'd1' }, { id: 'd2' }],
    [{ id: 'd1', x: 1 }, { id: 'd2' }, { id: 'd3' }],
  ])
  expect(third).toEqual([])
})

test('a throwing listener does not block others, and patches are ignored after a failed retrieve', async () => {
  const consoleError = vi.spyOn(console, 'error').mockImplementation(noop)
  const received = vi.fn()
  websocketService.subscribe('check_ins', () => {
    throw new Error('cannot be read')
  })
  websocketService.subscribe('favorites', received)
  await stream.connect()
  const [checkInsRequest, favoritesRequest] = stream.messages()
  // Spreading the request keeps its transaction id, by which the service finds the subscriber.
  const replyTo = (message: Message, actionStr = 'RETRIEVED') => ({
    ...message,
    actionStr,
    responseMap: { entries: [{ id: 'v1' }] },
  })
  // Errors are caught per reply, so the second reply in the frame is still handled after the first
  // listener throws.
  stream.sendFrame({ replies: [replyTo(checkInsRequest!), replyTo(favoritesRequest!)] })
  expect(received).toHaveBeenCalledOnce()
  stream.respond(favoritesRequest!, {}, 'RETRIEVE_FAIL')
  // The failure cleared the cached data, which leaves this patch nothing to apply to.
  stream.push('favorites', { entries: [{ id: 'v2' }] }, 'PATCH')
  expect(received).toHaveBeenCalledOnce()
  expect(consoleError).toHaveBeenCalledOnce()
})

test('a filtered one-off retrieve does not overwrite the data of a subscription', async () => {
  const received = vi.fn()
  websocketService.subscribe('recent_locations', received)
  const filtered = websocketService.doAction({
    action: 'retrieve',
    dataType: 'recent_locations',
    params: { campus_id: 'b-campus' },
  })
  await stream.connect()
  const [filteredRequest, fullRequest] = stream.messages()
  stream.respond(fullRequest!, { entries: [{ id: 'p1' }] })
  // Without hashableMap this looks like a full but empty data set. Because its request had params,
  // it only settles the promise.
  stream.respond(filteredRequest!, { entries: [] })
  expect((await filtered).responseMap).toEqual({ entries: [] })
  expect(received).toHaveBeenCalledOnce()
})

test('pings an idle socket, replaces it if no reply comes, and ignores its late messages', async () => {
  // Neither value takes effect as a period: the ping below still goes out after ten seconds.
  websocketService.setTimeoutDuration(0)
  websocketService.setTimeoutDuration('soon')
  const received = vi.fn()
  websocketService.subscribe('favorites', received)
  await stream.connect()
  const action = stream.messages()[0]!
  stream.respond(action, { entries: [] })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(sentFrames().at(-1)).toEqual(['ping undefined'])
  await vi.advanceTimersByTimeAsync(5000)
  // Sent halfway through the wait for the ping's reply. The deadline stays ten seconds after the
  // ping: one socket at 19,999 ms, two at 20,001 ms.
  void websocketService.doAction({ action: 'cancel', dataType: 'room' }).catch(noop)
  await vi.advanceTimersByTimeAsync(4999)
  expect(stream.sockets).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(2)
  expect(stream.sockets, 'further messages do not extend the timeout').toHaveLength(2)
  const late = { dataType: 'favorites', actionStr: 'CHANGED', responseMap: { entries: [{ id: 'v1' }] } }
  stream.sendFrame({ replies: [late] }, stream.sockets[0])
  expect(received).toHaveBeenCalledOnce()
})

test('backs off between reconnects, but retries at once when the page is back online or visible', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0)
  await stream.connect()
  stream.drop()
  await vi.advanceTimersByTimeAsync(999)
  expect(stream.sockets).toHaveLength(1)
  for (const attempts of [2, 3]) {
    await vi.advanceTimersByTimeAsync(1300)
    expect(stream.sockets).toHaveLength(attempts)
    stream.drop()
  }
  // The waits grow: the second retry came within 1300 ms of its drop, but the third has not come
  // after 1600 ms.
  await vi.advanceTimersByTimeAsync(1600)
  expect(stream.sockets).toHaveLength(3)
  window.dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(stream.sockets).toHaveLength(4)
  stream.drop()
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(0)
  expect(stream.sockets).toHaveLength(5)
})

test('reports an error after five minutes without a message', async () => {
  const reports = vi.fn()
  on('tracker.trackEvent', reports)
  await stream.connect()
  // Just long enough for the first run of the silence check, which repeats every 300,000 ms.
  await vi.advanceTimersByTimeAsync(300_000)
  expect(reports).toHaveBeenCalledExactlyOnceWith({
    eventName: 'Error',
    properties: expect.objectContaining({ 'Last Message': 'none' }) as object,
  })
})
