import { emit } from '../../base/events'
import { ACTIONS } from './toast-service'

/** Hides error messages that no longer hold, for instance when a new attempt starts. */
export function hideToasts(ids: string[]) {
  for (const id of ids) emit('toast.hideToast', { id, result: { action: ACTIONS.TIMEOUT } })
}
