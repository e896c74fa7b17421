import type { StreamFailure } from '../../../base/records/stream'
import { t } from '../../../base/translator'
import { escapeHtml } from '../../../kit/text/escape-html'
import { showUnknownOutcomeToast } from '../../../kit/toasts/error-toast'
import { showFailureToast } from '../../form/failure-toast'
import { texts } from './texts'

/** Names bookings such as "3.247 (January 15, 2026)" that were cancelled for a new one and could not be restored. */
const describeLost = (bookings: readonly string[]) =>
  bookings.length ? t(texts.bookingsLost, { bookings: bookings.join(', ') }) : undefined

/**
 * Reports a failed desk action: with the server's reason if `failure` has one, otherwise with the general texts. A toast
 * that names lost bookings has its own id, because a repeated toast is dropped.
 */
export function showDeskFailureToast(
  id: string,
  failure?: Partial<StreamFailure>,
  lostBookings: readonly string[] = [],
) {
  const general = { title: t(texts.toastErrorTitle), description: t(texts.toastErrorDescription) }
  const lost = describeLost(lostBookings)
  showFailureToast(lost ? `${id}-lost` : id, general, failure, lost)
}

/** Reports a desk action that got no response and may have been carried out. */
export function showUnknownBookingToast(id: string, lostBookings: readonly string[] = []) {
  const lost = describeLost(lostBookings)
  showUnknownOutcomeToast(`${id}-${lost ? 'lost' : 'unknown'}`, lost && escapeHtml(lost))
}
