import { computed, ref } from 'vue'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import type { TimeRange } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import type { BookingDelegate } from '../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../data/reservations/user-reservations-store'
import { useTime } from '../../data/time-store'
import { openDialog } from '../../kit/modals/open-dialog'
import { hideToasts } from '../../kit/toasts/hide-toasts'
import { usePendingAction } from '../../kit/use-action'
import { useIsMounted } from '../../kit/use-is-mounted'
import { cancelDeskBookings } from '../my-bookings/desks/cancel-desk-bookings'
import type { DeskBooking, NamedDesk } from '../my-bookings/desks/desk-booking'
import { hideDeskFailureToasts, showUnknownBookingToast } from '../my-bookings/desks/desk-failure-toast'
import { useDeskBookings } from '../my-bookings/desks/use-desk-bookings'
import { reserve, showUpdateSuccess, updateBooking } from './desk-requests'
import { getConflicts } from './rules/conflicts'
import type { DeskPlan } from './rules/desk-plan'
import { texts } from './texts'

const isNotOver = ({ end }: TimeRange) => end > useTime().now

/** The submit and cancel actions of a desk page, including the conflict prompt and the navigation afterwards. */
export function useDeskActions(getDesk: () => NamedDesk) {
  const router = useService('router')
  const { ownBookings } = useDeskBookings()
  const { isPending, run } = usePendingAction()
  const isMounted = useIsMounted()
  const lastButton = ref<'submit' | 'cancel'>('submit')
  /** A cancellation got no response, so the bookings must be fetched again before the next check for conflicts. */
  let isListUncertain = false

  /** Runs `flow`, and navigates to the home page if it succeeds while the desk page is still open. */
  const runAndLeave = (button: typeof lastButton.value, flow: (desk: NamedDesk) => Promise<boolean>) =>
    run(async () => {
      lastButton.value = button
      hideDeskFailureToasts()
      hideToasts(['deskUpdateSuccess'])
      if ((await flow(getDesk())) && isMounted())
        await router.go('app.home', {}, { inherit: false, custom: { isAutomatic: true } })
    })

  /**
   * Prompts the user to cancel their bookings that overlap the intervals. Resolves with the cancelled bookings, or with
   * undefined if a conflict remains.
   */
  async function cancelConflicts(
    desk: NamedDesk,
    intervals: TimeRange[],
    delegate: BookingDelegate,
    editedId?: Id,
  ): Promise<DeskBooking[] | undefined> {
    if (isListUncertain) {
      try {
        await useUserReservationsSubscription().refresh()
      } catch {
        return void showUnknownBookingToast('deskCancellationFailed')
      }
      isListUncertain = false
    }
    const findConflicts = () => {
      const others = ownBookings.value.filter(({ reservationId }) => reservationId !== editedId)
      return getConflicts(intervals.filter(isNotOver), others.filter(isNotOver))
    }
    const shown = findConflicts()
    if (!shown.length) return []
    const options = { preventClose: true, closeWithPage: true }
    if (!isMounted() || !(await openDialog('booking-conflict-modal', { oldBookings: shown }, options))) return undefined
    // The prompt may have been open for hours, and the bookings may have been changed on another device.
    if (!intervals.some(isNotOver)) return undefined
    const conflicts = findConflicts()
    const ids = conflicts.map(({ reservationId }) => reservationId)
    const isShown = (id: Id) => shown.some(({ reservationId }) => reservationId === id)
    if (!ids.every(isShown)) return cancelConflicts(desk, intervals, delegate, editedId)
    if (!ids.length) return []

    const tracking = { 'cancellation Method': 'double booking' }
    const onUnknown = () => (isListUncertain = true)
    // After a success the list may still show the cancelled bookings, so only a failure leads to another check.
    if (await cancelDeskBookings(desk, ids, { delegate, tracking, onUnknown })) return conflicts
    return isListUncertain ? undefined : cancelConflicts(desk, intervals, delegate, editedId)
  }

  /** With `editedId`, that booking is changed to the plan's `replacement`, and the other intervals are booked afterwards. */
  const submit = (plan: Pick<DeskPlan, 'intervals' | 'replacement'>, delegate: BookingDelegate, editedId?: Id) =>
    runAndLeave('submit', async desk => {
      const isForUser = delegate.organizer === null
      const cancelled = isForUser ? await cancelConflicts(desk, plan.intervals, delegate, editedId) : []
      if (!cancelled) return false
      const intervals = plan.intervals.filter(isNotOver)
      const changed = intervals.find(interval => interval === plan.replacement)
      if (editedId === undefined || !changed)
        return intervals.length > 0 && reserve(desk, intervals, delegate, cancelled)

      if (!(await updateBooking(desk, editedId, changed, delegate, cancelled))) return false
      const added = intervals.filter(interval => interval !== changed)
      const replaced = getConflicts(added, cancelled)
      const isDone = !added.length || (await reserve(desk, added, delegate, replaced))
      // A refusal of the added days would have to wait for this toast. One that names lost bookings stays on screen.
      showUpdateSuccess({ ephemeral: isDone || !replaced.length })
      return isDone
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
