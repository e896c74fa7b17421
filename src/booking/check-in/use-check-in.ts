/*
 * Sends the check-in for a desk booking and turns the outcome into a toast, or into a tracking
 * event and a confirmation dialog. The ids of running requests sit in a shared store: `checkIn`
 * adds an id before it sends and removes it once the request has settled, whatever the result. The
 * dialog's answer then leads to the booking details, to the map or nowhere.
 */
import { trackEvent } from '../../base/analytics'
import { useService } from '../../base/services'
import { checkInsChannel } from '../../data/reservations/channels'
import { useUserCheckInSubscription } from '../../data/reservations/user-check-in-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { openDialog } from '../../kit/modals/open-dialog'
import { sendBookingRequest } from '../form/booking-request'
import { hasCheckedIn, toBookingParams, type DeskBooking } from '../my-bookings/desks/desk-booking'
import {
  hideDeskFailureToasts,
  showDeskFailureToast,
  showUnknownBookingToast,
} from '../my-bookings/desks/desk-failure-toast'
import { useShowDeskOnMap } from '../my-bookings/desks/use-show-desk-on-map'
import { usePendingCheckIns } from './pending-check-ins-store'

/** What a check-in and its dialogs need to know about a booking. */
export type CheckInItem = Omit<
  DeskBooking,
  'start' | 'end' | 'checkIn' | 'checkInStatus' | 'organizedFor' | 'organizerName'
>

export function trackCheckIn(eventName: string, { deskId, deskName, reservationId }: CheckInItem) {
  trackEvent(eventName, { 'Desk ID': deskId, 'Desk Name': deskName, 'Reservation ID': reservationId })
}

/** Sends a check-in and reports the outcome, even if the calling component has been unmounted in the meantime. */
export function useCheckIn() {
  const router = useService('router')
  const checkIns = useUserCheckInSubscription()
  const showDeskOnMap = useShowDeskOnMap()
  const pendingIds = usePendingCheckIns().ids
  // Ids are compared as strings, because a Set treats 5 and "5" as different entries.
  const isPending = ({ checkInId }: CheckInItem) => pendingIds.has(String(checkInId))

  async function showSuccess(desk: CheckInItem) {
    const wantsDetails = await openDialog('desk-check-in-confirmation-modal', { desk }, { preventClose: true })
    // The answer has three outcomes: true opens the details, false opens the map, and undefined
    // does neither. Hence the strict comparison with false.
    if (wantsDetails) await router.go('app.desks.details', toBookingParams(desk), { inherit: false })
    else if (wantsDetails === false) await showDeskOnMap(desk)
  }

  async function checkIn(item: CheckInItem) {
    const { checkInId } = item
    if (checkInId === null || isPending(item)) return
    hideDeskFailureToasts()
    // Nothing is awaited between the check above and this line, so two quick clicks cannot both
    // send.
    pendingIds.add(String(checkInId))
    await sendBookingRequest({
      request: () => checkInsChannel.checkIn(checkInId),
      // Looks the booking up again at each call, so a status that arrives through the subscription
      // can prove the check-in.
      isApplied: () => hasCheckedIn(checkIns.response.desk.find(each => each.checkInId === checkInId)?.status),
      refresh: checkIns.refresh,
      // A call without a value counts as confirmed. An explicit false ends here, without event or
      // dialog.
      onSuccess(isConfirmed = true) {
        if (!isConfirmed) return
        trackCheckIn('Desk CheckIn Confirmed', item)
        // Not awaited, so an open dialog does not keep the check-in pending.
        if (item.organizer === useUserInfo().email) void showSuccess(item)
      },
      onFailure: () => showDeskFailureToast('deskCheckInConfirmationFailed'),
      onUnknown: () => showUnknownBookingToast('deskCheckInConfirmationFailed'),
    }).finally(() => pendingIds.delete(String(checkInId)))
  }

  return { isPending, checkIn }
}
