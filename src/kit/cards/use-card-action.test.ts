import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import type { HomeCard } from '../../base/records/cards'
import { useCardAction } from './use-card-action'

const card = { id: 'c1', name: 'Lift', order: 1 } as HomeCard
const PATCH = 'PATCH /v1/cards/c1'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.useRealTimers())

test('ignores a second action while the first is in flight', async () => {
  const server = fakeServer({ [PATCH]: card })
  const { send } = useCardAction(() => card)
  expect(await Promise.all([send({}), send({})])).toEqual([card, undefined])
  expect(server.requests).toEqual([PATCH])
})

test('resolves undefined and calls onDeclined when the service declines the action', async () => {
  fakeServer({ [PATCH]: card })
  const onDeclined = vi.fn()
  expect(await useCardAction(() => card, { isDeclined: () => true, onDeclined }).send({})).toBeUndefined()
  expect(onDeclined).toHaveBeenCalledWith(card)
})

test('fails after 25 seconds without a response, and refetches the card', async () => {
  vi.useFakeTimers()
  const methods: unknown[] = []
  vi.stubGlobal('fetch', (_: string, { method, signal }: RequestInit) => {
    methods.push(method)
    return new Promise((_, reject) => signal!.addEventListener('abort', reject))
  })
  const onError = vi.fn()
  const { send, isBusy } = useCardAction(() => card, { onError })
  void send({})
  await vi.advanceTimersByTimeAsync(24_999)
  expect(isBusy.value).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect([isBusy.value, onError.mock.calls, methods]).toEqual([false, [[0]], ['PATCH', 'GET']])
})
