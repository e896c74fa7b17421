/*
 * Runs the desk cancel dialog from the event that opens it to the toast that reports the outcome.
 * The dialogs and the event bus are used as they are, while the channel's cancel call and the
 * websocket's action call are mocked. Three rounds share one store, one mock and one list of
 * toasts, so their order matters: the mock's single rejection has to meet the first confirmation.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { DeskReservation } from '../../../base/records/bookings'
import { emit, on } from '../../../base/events'
import { deskReservationsChannel } from '../../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { StreamError } from '../../../data/stream/messages'
import { websocketService } from '../../../data/stream/websocket-service'
import { mountDialogs } from '../../../kit/modals/test-dialogs'
import { listenForCheckInPrompts } from '../../check-in/listen-for-check-in-prompts'
import { dialogs } from '../../dialogs'
import type { DeskBooking } from './desk-booking'
import { texts } from './texts'

const booking = { deskId: 'd1', deskName: 'D12', reservationId: 'r1', start: new Date(2026, 0, 15, 9).getTime() }

test('cancels the booking only on "Yes", reports the outcome and closes', async () => {
  setActivePinia(createPinia())
  listenForCheckInPrompts()
  const { layer, press } = mountDialogs(dialogs)
  // The cast keeps the record to the two ids. `cancelDeskBookings` takes a cancellation as applied
  // once the reservation id is gone from this store, and nothing in the test removes it.
  const reservation = { id: booking.reservationId, desk: { id: booking.deskId } } as DeskReservation
  useUserReservationsSubscription().response = { desk: [reservation], room: [] }
  vi.spyOn(websocketService, 'doAction').mockResolvedValue([])
  // The rejection is used up by the first call, and later calls fall back to the resolved value
  // set on the next line.
  const cancel = vi.spyOn(deskReservationsChannel, 'cancel').mockRejectedValueOnce(new StreamError('CANCEL_FAIL'))
  cancel.mockResolvedValue()
  const toasts: unknown[] = []
  onTestFinished(on('toast.showToast', ({ id }) => void toasts.push(id)))

  // The rounds are keep, confirm with a failure, and confirm with a success. The dialog has to
  // close after each, even after the failure.
  for (const label of [texts.keepBooking, texts.confirmCancel, texts.confirmCancel]) {
    emit('openDeskCancelModal', booking as DeskBooking)
    await vi.waitFor(() => expect(layer.text()).toContain('for D12 on January 15, 2026?'), { timeout: 10_000 })
    await press(label)
    await vi.waitFor(() => expect(layer.text()).toBe(''))
  }
  expect(cancel).toHaveBeenLastCalledWith('d1', ['r1'], undefined)
  // Two toasts from three rounds show that keeping the booking reports nothing.
  expect(toasts).toEqual(['deskCancellationFailed', 'deskCancellationSuccess'])
})
