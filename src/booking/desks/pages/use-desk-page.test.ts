/*
 * Runs the desk page's logic in a bare component while a fake stream feeds the real stores. The
 * user's reservation 7 arrives first, then the desk's events 7 and 8 at the same hours. The
 * schedule must keep only 8, and submitting those hours must still send one update.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { servicesKey } from '../../../base/services'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { deskReservationsChannel } from '../../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { fakeStream } from '../../../data/stream/fake-stream'
import { websocketService } from '../../../data/stream/websocket-service'
import { useDeskPage } from './use-desk-page'

const NOW = Date.parse('2026-12-21T09:00:00Z')
const HOURS = { start: NOW, end: NOW + 3_600_000 }

test('an edited booking does not conflict with itself', async () => {
  vi.useFakeTimers({ now: NOW })
  setActivePinia(createPinia())
  const stream = fakeStream()
  // Registered before connecting, so the shared socket service and the real clock come back even
  // if a later step throws.
  onTestFinished(() => {
    websocketService.reset()
    vi.useRealTimers()
  })
  await stream.connect()
  useCurrentBuilding().replace({ id: 'hq', floors: { f1: { id: 'f1', name: '1' } } })
  useUserReservationsSubscription().subscribe()
  stream.respond(stream.messages().at(-1)!, { desk: [{ ...HOURS, id: 7, desk: { id: 'd1' }, organizer: '' }] })

  let page!: ReturnType<typeof useDeskPage>
  // The composable runs inside `setup`, where the provided services can be injected. The component
  // renders nothing.
  const setup = () => ((page = useDeskPage({ floorId: 'f1', itemId: 'd1', bookingId: '7' })), () => null)
  const wrapper = mount(
    { setup },
    { global: { provide: { [servicesKey]: { router: { go: vi.fn() }, CurrentLocationService: {} } } } },
  )
  onTestFinished(() => wrapper.unmount())
  const events = [7, 8].map(reservationId => ({ ...HOURS, reservationId }))
  stream.respond(stream.messages().at(-1)!, { entries: [{ id: 'd1', isBookable: true, events }] })
  expect(page.schedule.value.events).toMatchObject([{ reservationId: 8 }])

  const update = vi.spyOn(deskReservationsChannel, 'update').mockResolvedValue()
  void page.submit({ intervals: [HOURS], replacement: HOURS }, page.delegate.value!, page.booking.value!.reservationId)
  // `submit` is not awaited, so its pending promise callbacks must run before the calls are
  // counted.
  await flushPromises()
  expect(update).toHaveBeenCalledOnce()
})
