import { watch } from 'vue'
import { emit } from '../../base/events'
import type { DeskCheckIn } from '../../base/records/stream'
import { useUserInfo } from '../user/user-info-store'
import { useUserCheckInSubscription, type CancelledBooking } from './user-check-in-store'

declare module '../../base/events' {
  interface Events {
    openDeskCheckInModal: DeskCheckIn
    closeDeskCheckInModal: undefined
    openDeskAutoCancelModal: CancelledBooking
  }
}

/**
 * Opens the check-in prompt for the user's first booking not yet prompted for, and a dialog for an auto-cancelled one.
 */
export function followCheckIns() {
  watch([() => useUserCheckInSubscription().response, () => useUserInfo().email], ([{ desk, entry }, email]) => {
    const due = desk.find(({ isModalShown, organizer }) => !isModalShown && organizer === email)
    if (!due || due !== desk[0]) emit('closeDeskCheckInModal')
    if (due) emit('openDeskCheckInModal', due)
    if (entry) emit('openDeskAutoCancelModal', entry)
  })
}
