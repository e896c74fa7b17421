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
    /** Emitted after each successful whereami response. An empty id means that the building is unknown. */
    'whereami.answered': { lastBuildingId: Id }
  }
}

const PERIOD = 60000
/** Home has no building before the first successful response, so polling is faster until then. */
const FIRST_PERIOD = 2000

/** The user's last building and zone, according to the server. */
export const useWhereami = defineStore('whereami', () => {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const lastBuildingId = ref<Id>('')
  const lastZoneId = ref<Id>('')
  /** The last failure was a 403: the user has to sign in again. */
  const needAuthorization = ref(false)
  /** True once a request has succeeded since the page loaded. */
  const known = ref(false)
  const polling = ref(false)
  const beginRequest = createRequestGuard()

  function replace(reply: WhereamiReply = {}) {
    lastBuildingId.value = reply.lastBuildingId ?? ''
    lastZoneId.value = reply.lastZoneId ?? ''
  }

  /** A failed request keeps the last known ids: a coworker search without a building would find nobody. */
  async function fetch(): Promise<void> {
    const isNewest = beginRequest()
    status.value = RequestStatus.PENDING
    try {
      const reply = await fetchWhereami()
      if (!isNewest()) return
      replace(reply)
      known.value = true
      status.value = RequestStatus.RESPONDED
    } catch (error) {
      if (isNewest()) {
        needAuthorization.value = statusOf(error) === 403
        status.value = RequestStatus.UNINITIALIZED
      }
      throw error
    }
    emit('whereami.answered', { lastBuildingId: lastBuildingId.value })
  }

  const poller = new Poller(fetch, () => (known.value || needAuthorization.value ? PERIOD : FIRST_PERIOD))

  /** Restarts the polling and resolves after the first request. */
  function startPolling() {
    polling.value = true
    return poller.restart()
  }

  function stopPolling() {
    if (!poller.running) return
    poller.stop()
    polling.value = false
    // Ignores the response of any request in flight.
    beginRequest()
    status.value = RequestStatus.UNINITIALIZED
    replace()
  }

  return {
    status,
    lastBuildingId,
    lastZoneId,
    needAuthorization,
    known,
    polling,
    fetch,
    startPolling,
    stopPolling,
  }
})
