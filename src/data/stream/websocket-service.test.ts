import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeStream } from './fake-stream'
import type { Message } from './messages'
import { websocketService } from './websocket-service'

let stream: ReturnType<typeof fakeStream>

beforeEach(() => {
  vi.useFakeTimers()
  stream = fakeStream()
})
afterEach(() => {
  websocketService.reset()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const asked = () => stream.frames().map(frame => frame.map(({ actionStr, dataType }) => `${actionStr} ${dataType}`))
const nothing = () => {}

test('what was asked too early goes out at the first connection, but for what was told to have failed', async () => {
  const book = websocketService.doAction({ action: 'reserve', dataType: 'desk', params: { desk_id: 'd1' } })
  const failure = book.catch((error: Error) => error.message)
  await vi.advanceTimersByTimeAsync(100_000)
  const both = websocketService.doAction([
    { action: 'confirm', dataType: 'check_ins' },
    { action: 'cancel', dataType: 'room' },
  ])
  websocketService.subscribe('favorites', nothing)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await failure).toBe('Server timeout')

  await stream.connect()
  expect(stream.sockets[0]!.url).toBe('ws://localhost:3000/wsapi/')
  expect(asked()).toEqual([['confirm check_ins', 'cancel room'], ['retrieve favorites']])
  const [confirm, cancel] = stream.messages()
  stream.answer(cancel!, { errorMessage: 'Too late' }, 'CANCEL_FAIL')
  stream.answer(confirm!, {}, 'CONFIRMED')
  await expect(both).rejects.toMatchObject({ responseMap: { errorMessage: 'Too late' } })
})

test('after a break all data are asked for again, actions are not, and only what changed is told', async () => {
  const received = vi.fn()
  websocketService.subscribe('user_reservations', received)
  const end = websocketService.subscribe('check_ins', nothing)
  await stream.connect()
  stream.answer(stream.messages()[0]!, { desk: [{ id: 'r1' }] })
  void websocketService.doAction({ action: 'reserve', dataType: 'desk' }).catch(nothing)
  end()
  end()
  expect(asked().slice(2)).toEqual([['reserve desk'], ['unsubscribe check_ins']])

  stream.drop()
  await stream.connect()
  expect(asked()).toEqual([['retrieve user_reservations']])
  stream.answer(stream.messages()[0]!, { desk: [{ id: 'r1' }] })
  expect(received).toHaveBeenCalledOnce()
  stream.drop()
  await stream.connect()
  stream.answer(stream.messages()[0]!, { desk: [] })
  expect(received).toHaveBeenLastCalledWith({ desk: [] })
})

test('each set of data hears what concerns it, whatever else a frame holds', async () => {
  vi.spyOn(console, 'error').mockImplementation(nothing)
  const follow = (floorId: string) => {
    const received: unknown[] = []
    websocketService.subscribe('desk', ({ entries }) => received.push(entries), { params: { floorId } })
    return received
  }
  const [second, third] = [follow('f2'), follow('f3')]
  await stream.connect()
  const [askSecond, askThird] = stream.messages()
  const desks = (floorId: string, entries: unknown) => ({ hashableMap: { floorId }, entries })
  stream.push('desk', desks('f2', [{ id: 'd9' }]), 'PATCH')
  stream.answer(askSecond!, desks('f2', [{ id: 'd1' }, { id: 'd2' }]))
  stream.push('desk', desks('f3', [{ id: 'd9' }]), 'PATCH')
  stream.answer(askThird!, {}, 'RETRIEVE_FAIL')
  stream.say('{broken')
  const patch = { dataType: 'desk', actionStr: 'PATCH', responseMap: desks('f2', [{ id: 'd3' }, { id: 'd1', x: 1 }]) }
  stream.say({ replies: [null, { dataType: 'desk' }, patch] })
  stream.push('desk', desks('f2', [{ x: 1, id: 'd1' }, { id: 'd2' }, { id: 'd3' }]))
  expect(second).toEqual([
    [{ id: 'd1' }, { id: 'd2' }],
    [{ id: 'd1', x: 1 }, { id: 'd2' }, { id: 'd3' }],
  ])
  expect(third).toEqual([])
})

test('who cannot read their data keeps nobody else from hearing, and after a failure only a whole answer counts', async () => {
  const complaints = vi.spyOn(console, 'error').mockImplementation(nothing)
  const received = vi.fn()
  websocketService.subscribe('check_ins', () => {
    throw new Error('cannot be read')
  })
  websocketService.subscribe('favorites', received)
  await stream.connect()
  const [askCheckIns, askFavorites] = stream.messages()
  const answer = (message: Message, actionStr = 'RETRIEVED') => ({
    ...message,
    actionStr,
    responseMap: { entries: [{ id: 'v1' }] },
  })
  stream.say({ replies: [answer(askCheckIns!), answer(askFavorites!)] })
  expect(received).toHaveBeenCalledOnce()
  stream.answer(askFavorites!, {}, 'RETRIEVE_FAIL')
  stream.push('favorites', { entries: [{ id: 'v2' }] }, 'PATCH')
  expect(received).toHaveBeenCalledOnce()
  expect(complaints).toHaveBeenCalledOnce()
})

test('an extract for one caller does not replace what all follow', async () => {
  const received = vi.fn()
  websocketService.subscribe('recent_locations', received)
  const extract = websocketService.doAction({
    action: 'retrieve',
    dataType: 'recent_locations',
    params: { campus_id: 'b-campus' },
  })
  await stream.connect()
  const [askExtract, askAll] = stream.messages()
  stream.answer(askAll!, { entries: [{ id: 'p1' }] })
  stream.answer(askExtract!, { entries: [] })
  expect((await extract).responseMap).toEqual({ entries: [] })
  expect(received).toHaveBeenCalledOnce()
})

test('a silent line is tried, then given up, and has no say any more', async () => {
  websocketService.setTimeoutDuration(0)
  websocketService.setTimeoutDuration('soon')
  const received = vi.fn()
  websocketService.subscribe('favorites', received)
  await stream.connect()
  const action = stream.messages()[0]!
  stream.answer(action, { entries: [] })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(asked().at(-1)).toEqual(['ping undefined'])
  await vi.advanceTimersByTimeAsync(5000)
  void websocketService.doAction({ action: 'cancel', dataType: 'room' }).catch(nothing)
  await vi.advanceTimersByTimeAsync(4999)
  expect(stream.sockets).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(2)
  expect(stream.sockets, 'further messages do not put it off').toHaveLength(2)
  const late = { dataType: 'favorites', actionStr: 'CHANGED', responseMap: { entries: [{ id: 'v1' }] } }
  stream.say({ replies: [late] }, stream.sockets[0])
  expect(received).toHaveBeenCalledOnce()
})

test('waits grow while the server is away, and end at once when there is hope', async () => {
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

test('five minutes without a word are reported', async () => {
  const reports = vi.fn()
  on('tracker.trackEvent', reports)
  await stream.connect()
  await vi.advanceTimersByTimeAsync(300_000)
  expect(reports).toHaveBeenCalledExactlyOnceWith({
    eventName: 'Error',
    properties: expect.objectContaining({ 'Last Message': 'none' }) as object,
  })
})
