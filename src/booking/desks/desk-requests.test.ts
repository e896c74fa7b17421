/*
 * Checks how `reserve` recognises its booking when the request gets no answer, and what it books
 * again after a rejection. Both tests fix the clock and mock the channel. The first fills the
 * reservation store and collects toasts, the second inspects the last request.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../base/events'
import type { DeskReservation } from '../../base/records/bookings'
import { HOUR, MINUTE } from '../../base/time/time-zone'
import { deskReservationsChannel } from '../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { StreamError } from '../../data/stream/messages'
import { useTime } from '../../data/time-store'
import { useUserInfo } from '../../data/user/user-info-store'
import type { DeskBooking } from '../my-bookings/desks/desk-booking'
import { reserve } from './desk-requests'

const NOW = Date.parse('2026-01-14T10:00Z')
/**
 * Without an organizer, `reserve` looks for bookings of the current user. `restoreBookings` sends
 * the same three nulls, so the second test can compare with this object.
 */
const user = { organizedFor: null, organizer: null, organizerName: null }

// The offsets count from 10:00. In the third case 10:00 is requested and 10:00:30 is booked, which
// still matches.
test.each([
  ['confirms a booking that appears without a response', HOUR, HOUR, true],
  ['confirms no booking that another device made with another start', HOUR, 2 * HOUR, false],
  ['confirms a booking whose start the server has moved to now', 0, MINUTE / 2, true],
  ['confirms no later booking in place of one that starts now', 0, 2 * HOUR, false],
])('%s', async (_, requestedStart, bookedStart, isConfirmed) => {
  setActivePinia(createPinia())
  useTime().now = NOW
  // This promise never settles, so only the store can confirm the booking.
  vi.spyOn(deskReservationsChannel, 'reserve').mockReturnValue(new Promise(() => {}))
  const toasts: string[] = []
  onTestFinished(on('toast.showToast', ({ id }) => void toasts.push(id)))

  const end = NOW + 4 * HOUR
  void reserve({ deskId: 'd1', deskName: 'D1' }, [{ start: NOW + requestedStart, end }], user)
  const booking = { id: 'r1', desk: { id: 'd1' }, organizer: useUserInfo().email, start: NOW + bookedStart, end }
  // Has to follow the call to `reserve`, which notes the known bookings first. A booking that was
  // already there would not count as new.
  useUserReservationsSubscription().response = { desk: [booking as DeskReservation], room: [] }
  await nextTick()
  await new Promise(resolve => setTimeout(resolve))
  expect(toasts).toEqual(isConfirmed ? ['deskReserveSuccess'] : [])
})

test('restores the rest of a replaced booking that has already begun', async () => {
  setActivePinia(createPinia())
  useTime().now = NOW
  const send = vi.spyOn(deskReservationsChannel, 'reserve').mockRejectedValueOnce(new StreamError('RESERVE_FAIL'))
  send.mockResolvedValue([])
  const end = NOW + HOUR
  const replaced = { deskId: 'd2', start: NOW - HOUR, end } as DeskBooking
  await reserve({ deskId: 'd1', deskName: 'D1' }, [{ start: NOW, end }], user, [replaced])
  // The old booking ran from 09:00 to 11:00. Its start is raised to now, so 10:00 to 11:00 is
  // requested.
  expect(send).toHaveBeenLastCalledWith('d2', [{ start: NOW, end }], user)
})
