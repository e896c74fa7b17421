import { emit } from '../../../base/events'
import type { Id } from '../../../base/records/common'
import { checkForExistingToken, contactCalendarProvider } from '../../../data/calendar-access/calendar-access'
import { useCalendar } from '../../../data/calendar-access/delegation-stores'
import { showErrorToast } from '../../../kit/toasts/error-toast'

/**
 * Resolves with whether the server may book this room for the user. If it lacks access to the user's calendar, the user
 * is prompted to grant it, and has to submit again afterwards.
 */
export async function passCalendarGate(roomId: Id): Promise<boolean> {
  const calendar = useCalendar()
  const status = await calendar.updateCalendarPermission(roomId).catch(() => 'permission_required' as const)
  if (status !== 'permission_required') return status === 'permission_granted' || status === 'permission_not_required'
  if ((await checkForExistingToken(calendar, roomId)) === 'permission_granted') return true
  emit('calendarPermissionModal.show', {
    confirm: () => void contactCalendarProvider(calendar, roomId).catch(() => showErrorToast()),
  })
  return false
}
