import { emit } from '../../base/events'
import { ACTIONS } from './toast-service'

/** Hides the messages of earlier attempts when a new one starts. Its own outcome would have to wait for them. */
export function hideToasts(ids: string[]) {
  for (const id of ids) emit('toast.hideToast', { id, result: { action: ACTIONS.TIMEOUT } })
}
