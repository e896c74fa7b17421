import { defineStore } from 'pinia'
import { ref } from 'vue'
import { emit } from '../../base/events'
import { statusOf } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import { Poller } from '../../base/poller'
import type { Id } from '../../base/records/common'
import type { WhereamiReply } from '../../base/records/places'
import { RequestStatus } from '../../base/request-status'
import { fetchWhereami } from './whereami-api'

declare module '../../base/events' {
  interface Events {
    /** The server said where the user is; an empty id means that it does not know. */
    'whereami.answered': { lastBuildingId: Id }
  }
}

/** Where the server last saw the user. */
export const useWhereami = defineStore('whereami', () => {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const lastBuildingId = ref<Id>('')
  const lastZoneId = ref<Id>('')
  /** The last failure was a refusal: the user has to sign in again. */
  const needAuthorization = ref(false)
  const beginRequest = createRequestGuard()

  function replace(reply: WhereamiReply = {}) {
    lastBuildingId.value = reply.lastBuildingId ?? ''
    lastZoneId.value = reply.lastZoneId ?? ''
  }

  async function fetch(): Promise<void> {
    const isNewest = beginRequest()
    status.value = RequestStatus.PENDING
    try {
      const reply = await fetchWhereami()
      if (!isNewest()) return
      replace(reply)
      status.value = RequestStatus.RESPONDED
    } catch (error) {
      if (isNewest()) {
        needAuthorization.value = statusOf(error) === 403
        status.value = RequestStatus.UNINITIALIZED
        replace()
      }
      throw error
    }
    emit('whereami.answered', { lastBuildingId: lastBuildingId.value })
  }

  const poller = new Poller(fetch, () => 60000)

  function stopPolling() {
    if (!poller.running) return
    poller.stop()
    // An answer that is still on its way belongs to nobody any more.
    beginRequest()
    status.value = RequestStatus.UNINITIALIZED
    replace()
  }

  return {
    status,
    lastBuildingId,
    lastZoneId,
    needAuthorization,
    fetch,
    /** Begins the minute anew and settles with the first answer. */
    startPolling: () => poller.restart(),
    stopPolling,
  }
})
