import type { StreamFailure } from '../../../base/records/stream'
import { t } from '../../../base/translator'
import { escapeHtml } from '../../../kit/text/escape-html'
import { showUnknownOutcomeToast } from '../../../kit/toasts/error-toast'
import { hideToasts } from '../../../kit/toasts/hide-toasts'
import { toastLimits } from '../../../kit/toasts/toast-service'
import { showFailureToast } from '../../form/failure-toast'
import { texts } from './texts'

/** `day` is already formatted. */
export interface LostBooking {
  place: string
  day: string
}

/** Groups the days by place, such as "3.247 (Jan 15, Jan 16)". */
function nameBookings(bookings: readonly LostBooking[]) {
  const days = new Map<string, Set<string>>()
  for (const { place, day } of bookings) days.set(place, (days.get(place) ?? new Set()).add(day))
  return [...days].map(([place, days]) => `${place} (${[...days].join(', ')})`).join(', ')
}

/**
 * Names bookings that were cancelled for a new one and could not be restored. Those that do not fit in a toast are only
 * counted.
 */
export function describeLost(bookings: readonly LostBooking[]): string | undefined {
  if (!bookings.length) return undefined
  function describe(named: number): string {
    const names = nameBookings(bookings.slice(0, named))
    const count = bookings.length - named
    const text = count
      ? t(texts.manyBookingsLost, { bookings: names, count })
      : t(texts.bookingsLost, { bookings: names })
    return named > 1 && escapeHtml(text).length > toastLimits.description ? describe(named - 1) : text
  }
  return describe(bookings.length)
}

/**
 * Reports a failed desk action: with the server's reason if `failure` has one, otherwise with the general texts. A toast
 * that names lost bookings has its own id, so that `hideDeskFailureToasts` leaves it on screen.
 */
export function showDeskFailureToast(
  id: string,
  failure?: Partial<StreamFailure>,
  lostBookings: readonly LostBooking[] = [],
) {
  const general = { title: t(texts.toastErrorTitle), description: t(texts.toastErrorDescription) }
  const lost = describeLost(lostBookings)
  showFailureToast(lost ? `${id}-lost` : id, general, failure, lost)
}

/** Reports a desk action that got no response and may have been carried out. */
export function showUnknownBookingToast(id: string, lostBookings: readonly LostBooking[] = []) {
  const lost = describeLost(lostBookings)
  showUnknownOutcomeToast(`${id}-${lost ? 'lost' : 'unknown'}`, lost && escapeHtml(lost))
}

/** Hides the messages of earlier attempts, because the outcome of a new one would have to wait for them. */
export function hideDeskFailureToasts() {
  const ids = ['deskReservationFailed', 'deskUpdateFailed', 'deskCancellationFailed', 'deskCheckInConfirmationFailed']
  hideToasts(ids.flatMap(id => [id, `${id}-unknown`]))
}
