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

/** Asks the user about the first desk of their own for which they were not asked yet, and tells of a cancelled one. */
export function followCheckIns() {
  watch([() => useUserCheckInSubscription().response, () => useUserInfo().email], ([{ desk, entry }, email]) => {
    const due = desk.find(({ isModalShown, organizer }) => !isModalShown && organizer === email)
    if (!due || due !== desk[0]) emit('closeDeskCheckInModal')
    if (due) emit('openDeskCheckInModal', due)
    if (entry) emit('openDeskAutoCancelModal', entry)
  })
}
