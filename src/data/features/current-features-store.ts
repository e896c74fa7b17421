import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { usePhone } from '../../base/phone'
import { Poller } from '../../base/poller'
import { createRequestGuard } from '../../base/request-guard'
import type { CurrentFeatures } from '../../base/records/features'
import { RequestStatus } from '../../base/request-status'
import { fetchCurrentFeatures } from './current-features-api'

const PERIOD = 60000
/** No screen opens before the first successful response, so polling is faster until then. */
const FIRST_PERIOD = 2000

/** The features available to the user at their current location. */
export const useCurrentFeatures = defineStore('currentFeatures', () => {
  const features = shallowRef<Readonly<CurrentFeatures>>({})
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  /** True once a request has succeeded since the page loaded. */
  const known = ref(false)
  const polling = ref(false)
  let inFlight: Promise<void> | null = null
  const beginRequest = createRequestGuard()

  const replace = (reply: CurrentFeatures) => (features.value = reply)

  /** Never rejects. Concurrent callers share the request in flight. */
  const fetch = (): Promise<void> => (inFlight ??= sendRequest())

  /** Starts a new request and ignores the one in flight, which may be for the place that the user just left. */
  function refetch(): Promise<void> {
    inFlight = null
    return fetch()
  }

  async function sendRequest() {
    const isNewest = beginRequest()
    status.value = RequestStatus.PENDING
    const reply = await fetchCurrentFeatures().catch(() => null)
    if (!isNewest()) return
    inFlight = null
    replace(reply ?? {})
    status.value = reply ? RequestStatus.RESPONDED : RequestStatus.UNINITIALIZED
    if (reply) known.value = true
    const privacy = reply?.enablePrivacyScreen?.portfolio
    if (typeof privacy === 'boolean') usePhone().setPrivacyScreen(privacy)
  }

  const poller = new Poller(fetch, () => (known.value ? PERIOD : FIRST_PERIOD))

  function startPolling() {
    polling.value = true
    if (poller.running) void fetch()
    else void poller.restart()
  }

  function stopPolling() {
    if (!poller.running) return
    poller.stop()
    polling.value = false
    // Ignores the response of any request in flight.
    inFlight = null
    beginRequest()
    replace({})
    status.value = RequestStatus.UNINITIALIZED
  }

  return { features, status, known, polling, fetch, refetch, replace, startPolling, stopPolling }
})
