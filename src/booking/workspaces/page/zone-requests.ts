import { trackEvent } from '../../../base/analytics'
import { emit } from '../../../base/events'
import type { Day } from '../../../base/records/common'
import { t } from '../../../base/translator'
import { showDeskFailureToast } from '../../my-bookings/desks/desk-failure-toast'
import { bookableZonesApi } from '../bookable-zones-api'
import type { Spot, SpotReservation } from '../zone-schedule'
import { texts } from './texts'

export const showReserveFailure = () => showDeskFailureToast('bookableSpotFailure')

/** Reserves a place and reports the outcome. An empty `visitor` reserves for the user. Never rejects. */
export async function sendBookingRequest(spot: Spot, day: Day, visitor: string): Promise<void> {
  const response = await bookableZonesApi.reserve(spot.spotId, day, visitor).catch(() => undefined)
  if (!response) {
    trackEvent('Error', { 'Error Name': 'Zone Booking Error', 'Error Message': null })
    return showReserveFailure()
  }
  trackEvent('Zone Booked', {
    'Zone ID': spot.spotId,
    'Total Occupancy': spot.capacity,
    'Occupancy Remaining': spot.remainingAvailability,
    'Start Time': response.start_time,
    'End Time': response.end_time,
  })
  emit('toast.showToast', {
    id: 'bookableSpotSuccess',
    title: t(texts.toastSuccessReserved),
    icon: { name: 'confirm' },
    duration: 4000,
  })
}

/** Resolves with whether it succeeded. `isConflict` (a new reservation replaces this one) skips the success toast. */
export async function sendCancelRequest(reservation: SpotReservation, { isConflict = false } = {}): Promise<boolean> {
  try {
    await bookableZonesApi.cancel(reservation.reservationId)
  } catch {
    showDeskFailureToast('bookableSpotCancellationFailed')
    return false
  }
  trackEvent('Booking Cancelled', {
    'Booking Type': 'zone',
    'Cancellation Method': isConflict ? 'double booking' : 'direct cancellation',
    'Zone ID': reservation.spotId,
    'Zone Name': reservation.spotName,
  })
  if (!isConflict)
    emit('toast.showToast', {
      id: 'bookableSpotCancellationSuccess',
      title: t(texts.toastSuccessCancel),
      icon: { name: 'cancel' },
      style: 'success',
    })
  return true
}
