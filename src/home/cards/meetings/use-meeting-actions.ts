/*
 * Builds the click handlers for editing, removing and joining a meeting. Each handler tracks the
 * click first. Editing and removing then look up the booking behind the meeting, close the dialog
 * and load the booking code on demand. Removal also keeps a set of ids, shared by all clicks on
 * this card, to stop repeated requests.
 */
import { getCurrentInstance } from 'vue'
import { trackEvent } from '../../../base/analytics'
import type { HomeCard } from '../../../base/records/cards'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { cardProperties } from '../../../kit/cards/card-analytics'
import { useModals } from '../../../kit/modals/modals-store'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import type { Meeting } from './meeting'

export type MeetingActions = ReturnType<typeof useMeetingActions>

/**
 * A failed import shows a toast and resolves to undefined, so callers must check the result before
 * using it.
 */
const loadBookingActions = () =>
  import('../../../booking/my-bookings/room-booking-actions').catch(() => void showErrorToast())

/**
 * Booking ids are compared as text, because the meeting holds its booking id as a string.
 * Undefined if the rooms are not loaded or none matches.
 */
const findBooking = ({ auraloBookingId }: Meeting) =>
  useUserReservationsSubscription().response.room?.find(({ id }) => String(id) === auraloBookingId)

/** The handlers of a meeting's buttons, on the card and in its dialog. They never reject. */
export function useMeetingActions(card: () => HomeCard, refresh: () => Promise<unknown>) {
  // Read during setup, because the current instance is no longer available when a click handler
  // runs.
  const { app } = getCurrentInstance()!.appContext
  /** The bookings whose cancellation is in flight or has succeeded. */
  const cancelledIds = new Set<string>()

  const closeDialog = () => useModals().hide({ name: 'meetings-card-modal' })
  const track = (meeting: Meeting, buttonName: string) =>
    trackEvent('Custom Card Link Click', {
      ...cardProperties(card()),
      'Meeting ID': meeting.id,
      'Button name': buttonName,
    })

  async function onEditClick(meeting: Meeting) {
    track(meeting, 'Edit meeting')
    const booking = findBooking(meeting)
    if (!booking) return
    closeDialog()
    const actions = await loadBookingActions()
    // The composable calls `inject`, which needs `runWithContext` outside of setup.
    if (actions) await app.runWithContext(actions.useRoomBookingNavigation).editBooking(booking)
  }

  async function onRemoveClick(meeting: Meeting) {
    track(meeting, 'Remove meeting')
    const booking = findBooking(meeting)
    if (!booking || cancelledIds.has(meeting.auraloBookingId)) return
    // Has to happen before the first `await`. Otherwise a second click during the import would
    // pass the check above and cancel twice.
    cancelledIds.add(meeting.auraloBookingId)
    closeDialog()
    const actions = await loadBookingActions()
    const isCancelled = await actions?.cancelRoomBooking(booking, refresh)
    // Also reached with undefined when the import failed. In both cases the id is released, so
    // that the user can try again.
    if (!isCancelled) cancelledIds.delete(meeting.auraloBookingId)
  }

  return { onEditClick, onRemoveClick, onConferenceClick: (meeting: Meeting) => track(meeting, 'Conference link') }
}
