import { trackEvent } from '../../../base/analytics'
import { emit } from '../../../base/events'
import type { Day, Id } from '../../../base/records/common'
import { findOutcome, responseOf } from '../../../base/request-outcome'
import { dateFormatters } from '../../../base/time/date-formatters'
import { t } from '../../../base/translator'
import { hideToasts } from '../../../kit/toasts/hide-toasts'
import {
  showDeskFailureToast,
  showUnknownBookingToast,
  type LostBooking,
} from '../../my-bookings/desks/desk-failure-toast'
import { bookableZonesApi } from '../bookable-zones-api'
import { getUserZones, type Spot, type SpotReservation, type UserZoneBooking } from '../zone-schedule'
import { texts } from './texts'

/** One person on one day. */
export interface Occupant {
  buildingId: Id
  day: Day
  /** Empty for the user. */
  visitor: string
}

const fetchUserZones = async ({ buildingId, day }: Occupant) =>
  getUserZones(await bookableZonesApi.list(buildingId), day)

const trackReserveFailure = () => trackEvent('Error', { 'Error Name': 'Zone Booking Error', 'Error Message': null })

export function showReserveFailure(lostReservations: LostBooking[] = []) {
  trackReserveFailure()
  showDeskFailureToast('bookableSpotFailure', {}, lostReservations)
}

export function showReserveSuccess() {
  emit('toast.showToast', {
    id: 'bookableSpotSuccess',
    title: t(texts.toastSuccessReserved),
    icon: { name: 'confirm' },
    duration: 4000,
  })
}

/** Keeps the messages that name lost reservations. */
export const hideZoneFailureToasts = () =>
  hideToasts(['bookableSpotFailure', 'bookableSpotCancellationFailed'].flatMap(id => [id, `${id}-unknown`]))

/** Reserves a place. Unless the server refuses, the list tells whether it has done so. Never rejects. */
async function requestPlace(spotId: Id, occupant: Occupant) {
  const { day, visitor } = occupant
  async function isReserved() {
    const zone = (await fetchUserZones(occupant)).find(zone => zone.spotId === spotId)
    return !!zone?.reservations.some(reservation => reservation.visitor === visitor)
  }
  try {
    return { outcome: 'done', response: await bookableZonesApi.reserve(spotId, day, visitor) } as const
  } catch (error) {
    return { outcome: await findOutcome(responseOf(error), { isDone: isReserved }), response: undefined }
  }
}

/**
 * Reserves a place and reports the outcome. Never rejects. `replaced` is the reservation that was cancelled for it. It
 * is restored if the server does not accept the new one.
 */
export async function sendBookingRequest(spot: Spot, occupant: Occupant, replaced: SpotReservation | null) {
  const { outcome, response } = await requestPlace(spot.spotId, occupant)
  if (outcome !== 'done') {
    // While the outcome is unknown, restoring could give the person two places.
    const isRestored =
      replaced && outcome === 'failed' && (await requestPlace(replaced.spotId, occupant)).outcome === 'done'
    const lost =
      replaced && !isRestored ? [{ place: replaced.spotName, day: dateFormatters.fullDay(occupant.day) }] : []
    if (outcome === 'failed') return showReserveFailure(lost)
    trackReserveFailure()
    return showUnknownBookingToast('bookableSpotFailure', lost)
  }
  trackEvent('Zone Booked', {
    'Zone ID': spot.spotId,
    'Total Occupancy': spot.capacity,
    'Occupancy Remaining': spot.remainingAvailability,
    'Start Time': response?.start_time,
    'End Time': response?.end_time,
  })
  showReserveSuccess()
}

/** Resolves with whether it succeeded. `isConflict` (a new reservation replaces this one) skips the success toast. */
export async function sendCancelRequest(
  reservation: SpotReservation,
  occupant: Occupant,
  { isConflict = false } = {},
): Promise<boolean> {
  const { reservationId } = reservation
  try {
    await bookableZonesApi.cancel(reservationId)
  } catch (error) {
    const isHeld = ({ reservations }: UserZoneBooking) =>
      reservations.some(({ reservation_id: id }) => id === reservationId)
    const isDone = async () => !(await fetchUserZones(occupant)).some(isHeld)
    const outcome = await findOutcome(responseOf(error), { isDone, isCancellation: true })
    if (outcome === 'unknown') showUnknownBookingToast('bookableSpotCancellationFailed')
    if (outcome === 'failed') showDeskFailureToast('bookableSpotCancellationFailed')
    if (outcome !== 'done') return false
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
