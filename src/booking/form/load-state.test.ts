/*
 * Takes one subscription through loading, refusal, retry and success on a fake stream, checking
 * the derived state at each step, and ends with the stream disabled.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useRooms } from '../../data/desks-and-rooms/rooms-store'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { fakeStream } from '../../data/stream/fake-stream'
import { websocketService } from '../../data/stream/websocket-service'
import { useReservationsState } from './load-state'

test('the user’s bookings are loading until their subscription starts, and fail only with it or without a stream', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  const stream = fakeStream()
  onTestFinished(() => {
    websocketService.reset()
    vi.useRealTimers()
  })
  await stream.connect()
  const { state, retry } = useReservationsState()
  useRooms().enabled = true
  expect(state.value, 'while the code of the stream loads').toBe('loading')

  useUserReservationsSubscription().subscribe()
  expect(state.value).toBe('loading')
  stream.respond(stream.messages().at(-1)!, {}, 'RETRIEVE_FAIL')
  expect(state.value).toBe('failed')
  retry()
  expect(state.value).toBe('loading')
  // The last message is read again because the retry sent a new request, and the refused one is
  // already answered.
  stream.respond(stream.messages().at(-1)!, { desk: [], room: [] })
  expect(state.value).toBe('ready')

  // A fresh Pinia drops the subscription that has responded. With the old one the state would stay
  // 'ready', since that is checked before `enabled`.
  setActivePinia(createPinia())
  useRooms().enabled = false
  expect(useReservationsState().state.value).toBe('failed')
})
