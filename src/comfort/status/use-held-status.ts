/*
 * Passes each change of a reactive status to `show`, which either displays it or sets a timeout
 * for it. `nextTransition` spaces the messages, and a vote, an error or the end of the scope
 * resets it and cancels the pending timeouts.
 */
import { onScopeDispose, shallowRef, watch } from 'vue'
import { useEvent } from '../../base/events'
import { deepEqual } from '../../base/utils/object-utils'
import type { ZoneStatus } from '../../data/status/zone-status'

/** In ms. */
const MINIMUM_MSG_DISPLAY_TIME = 5000

/**
 * Queues status changes so that each message stays long enough to be read. The user's own votes and errors skip the
 * queue.
 */
export function useHeldStatus(getStatus: () => Partial<ZoneStatus>) {
  const shown = shallowRef<Partial<ZoneStatus>>({})
  const waiting = new Set<number>()
  let nextTransition = 0

  function skipToNewest() {
    waiting.forEach(clearTimeout)
    waiting.clear()
    nextTransition = 0
  }

  function show(status: Partial<ZoneStatus>) {
    const { statusDisplayKey: key = 'default' } = status
    if (key === 'error') skipToNewest()
    // A monotonic clock, unlike `Date.now()`, ignores changes to the device's time.
    const now = performance.now()
    const start = status.statusDisplayKey ? Math.max(now, nextTransition) : now
    // A message shown at 0 s reserves the screen until 5 s; one arriving at 2 s starts at 5 s and
    // reserves until 10 s. The default status reserves nothing.
    nextTransition = key === 'default' ? start : start + MINIMUM_MSG_DISPLAY_TIME
    if (start === now) {
      shown.value = status
      return
    }
    const timer = window.setTimeout(() => {
      waiting.delete(timer)
      shown.value = status
    }, start - now)
    waiting.add(timer)
  }

  watch(getStatus, (status, before) => deepEqual(status, before) || show(status), { immediate: true, flush: 'sync' })
  useEvent('userRequest.made', ({ requestType }) => requestType === 'air' && skipToNewest())
  onScopeDispose(skipToNewest)
  return shown
}
