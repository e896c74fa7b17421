import { computed, ref } from 'vue'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import type { TimeRange } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import type { BookingDelegate } from '../../data/reservations/channels'
import { useTime } from '../../data/time-store'
import { openDialog } from '../../kit/modals/open-dialog'
import { usePendingAction } from '../../kit/use-action'
import { useIsMounted } from '../../kit/use-is-mounted'
import { cancelDeskBookings } from '../my-bookings/desks/cancel-desk-bookings'
import type { NamedDesk } from '../my-bookings/desks/desk-booking'
import { useDeskBookings } from '../my-bookings/desks/use-desk-bookings'
import { reserve, updateBooking } from './desk-requests'
import { getConflicts } from './rules/conflicts'
import { texts } from './texts'

/** The submit and cancel actions of a desk page, including the conflict prompt and the navigation afterwards. */
export function useDeskActions(getDesk: () => NamedDesk) {
  const router = useService('router')
  const { ownBookings } = useDeskBookings()
  const { isPending, run } = usePendingAction()
  const isMounted = useIsMounted()
  const lastButton = ref<'submit' | 'cancel'>('submit')

  /** Runs `flow`, and navigates to the home page if it succeeds while the desk page is still open. */
  const runAndLeave = (button: typeof lastButton.value, flow: (desk: NamedDesk) => Promise<boolean>) =>
    run(async () => {
      lastButton.value = button
      if ((await flow(getDesk())) && isMounted()) await router.go('app.home', {}, { inherit: false })
    })

  /**
   * Prompts the user to cancel their bookings that overlap the intervals. Resolves with true if no conflict remains.
   */
  async function handleConflicts(
    desk: NamedDesk,
    intervals: TimeRange[],
    delegate: BookingDelegate,
    editedId?: Id,
  ): Promise<boolean> {
    const candidates = ownBookings.value.filter(({ reservationId }) => reservationId !== editedId)
    const oldBookings = getConflicts(intervals, candidates)
    if (!oldBookings.length) return true
    const options = { preventClose: true, closeWithPage: true }
    if (!isMounted() || !(await openDialog('booking-conflict-modal', { oldBookings }, options))) return false

    const ids = oldBookings.map(({ reservationId }) => reservationId)
    const tracking = { 'cancellation Method': 'double booking' }
    const isCancelled = await cancelDeskBookings(desk, ids, { delegate, tracking })
    // After a success the list may still show the cancelled bookings, so only a failure leads to another check.
    return isCancelled || handleConflicts(desk, intervals, delegate, editedId)
  }

  /** With `editedId`, that booking is changed to the first interval and the other intervals are booked afterwards. */
  const submit = (intervals: TimeRange[], delegate: BookingDelegate, editedId?: Id) =>
    runAndLeave('submit', async desk => {
      const isForUser = delegate.organizer === null
      if (isForUser && !(await handleConflicts(desk, intervals, delegate, editedId))) return false
      // The conflict prompt may have been open for hours.
      const [first, ...added] = intervals.filter(({ end }) => end > useTime().now)
      if (!first) return false
      if (editedId === undefined) return reserve(desk, [first, ...added], delegate)
      if (!(await updateBooking(desk, editedId, first, delegate))) return false
      return !added.length || reserve(desk, added, delegate)
    })

  const cancel = (reservationId: Id, delegate: BookingDelegate | undefined) =>
    runAndLeave('cancel', desk =>
      cancelDeskBookings(desk, [reservationId], {
        delegate,
        tracking: { 'cancellation Method': 'direct cancellation' },
        successTitle: t(texts.deskToastSuccessCancel),
      }),
    )

  return { isPending, pendingButton: computed(() => (isPending.value ? lastButton.value : null)), submit, cancel }
}
