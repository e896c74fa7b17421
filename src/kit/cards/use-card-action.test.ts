/*
 * Checks how `useCardAction` settles when the server answers, declines, fails or stays silent. The
 * fake server maps a method and path to a reply, where a number stands for an error status, and
 * fake timers let the waits pass at once. A failure shows in two places that the tests compare:
 * `send` resolves to undefined, and `onError` receives the status and the outcome.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer, passTenSeconds } from '../../base/fake-server'
import type { HomeCard } from '../../base/records/cards'
import { useCardAction } from './use-card-action'

const card = { id: 'c1', name: 'Lift', order: 1 } as HomeCard
const PATCH = 'PATCH /v1/cards/c1'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.useRealTimers())

test('ignores a second action while the first is in flight', async () => {
  const server = fakeServer({ [PATCH]: card })
  const { send } = useCardAction(() => card)
  // Both calls start before a response arrives, so the second finds the card busy and resolves to
  // undefined without a request.
  expect(await Promise.all([send({}), send({})])).toEqual([card, undefined])
  expect(server.requests).toEqual([PATCH])
})

test('resolves undefined and calls onDeclined when the service declines the action', async () => {
  fakeServer({ [PATCH]: card })
  const onDeclined = vi.fn()
  expect(await useCardAction(() => card, { isDeclined: () => true, onDeclined }).send({})).toBeUndefined()
  expect(onDeclined).toHaveBeenCalledWith(card)
})

test.each([
  ['a gateway gives up', 502, 'the card shows the result', card, [true], [card], []],
  ['a gateway gives up', 502, 'the card shows the result seconds later', card, [false, true], [card], []],
  [
    'a gateway gives up',
    502,
    'the card still lacks the result seconds later',
    card,
    [false, false],
    [undefined],
    [[502, 'unknown']],
  ],
  ['a gateway gives up', 502, 'the card cannot be refetched', 500, [], [undefined], [[502, 'unknown']]],
  ['a gateway gives up', 502, 'the action only selects something', card, undefined, [undefined], [[502, 'failed']]],
  ['the server crashes', 500, 'the card shows the result', card, [true], [card], []],
  ['the server crashes', 500, 'the card lacks the result', card, [false], [undefined], [[500, 'failed']]],
  ['the server crashes', 500, 'the card cannot be refetched', 500, [], [undefined], [[500, 'unknown']]],
])('if %s (%i) and %s, resolves accordingly', async (_, status, _card, reply, checks, results, errors) => {
  vi.useFakeTimers()
  fakeServer({ [PATCH]: status, 'GET /v1/cards/c1': reply })
  const onError = vi.fn()
  // Answers successive checks from the row's list. Where the row has undefined, no `isDone` is
  // passed, and the 502 counts as failed without a refetch.
  const isDone = checks && (() => checks.shift())
  const result = useCardAction(() => card, { onError }).send({}, isDone)
  await passTenSeconds()
  expect([await result]).toEqual(results)
  // An answer left in `checks` would mean that `isDone` was asked less often than the row expects.
  expect([onError.mock.calls, checks ?? []]).toEqual([errors, []])
})

test('without any response, gives up after 25 seconds and another 10 for the refetched card', async () => {
  vi.useFakeTimers()
  const methods: unknown[] = []
  vi.stubGlobal('fetch', (_: string, { method, signal }: RequestInit) => {
    methods.push(method)
    // The request stays open until its signal aborts it.
    return new Promise((_, reject) => signal!.addEventListener('abort', reject))
  })
  const onError = vi.fn()
  const { send, isBusy } = useCardAction(() => card, { onError })
  void send({}, () => true)
  // The limits of 25,000 ms for the action and 10,000 ms for the refetch add up to 35,000, so one
  // millisecond earlier the card is still busy.
  await vi.advanceTimersByTimeAsync(34_999)
  expect(isBusy.value).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  // `isDone` would return true, but no refetched card arrives to ask it about, so the outcome
  // stays unknown.
  expect([isBusy.value, onError.mock.calls, methods]).toEqual([false, [[0, 'unknown']], ['PATCH', 'GET']])
})
