import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { usePhone } from '../../base/phone'
import { Poller } from '../../base/poller'
import { createRequestGuard } from '../../base/request-guard'
import type { CurrentFeatures, FeatureName } from '../../base/records/features'
import { RequestStatus } from '../../base/request-status'
import { fetchCurrentFeatures } from './current-features-api'

const PERIOD = 60000
/** No screen opens before the first successful response, so polling is faster until then. */
const FIRST_PERIOD = 2000

/** These features take something away, so a failed request must not switch them off. */
const RESTRICTIONS: readonly string[] = ['hideMap', 'hideNavigation', 'disableInviteCoworkers'] satisfies FeatureName[]
const onlyRestrictions = (features: CurrentFeatures): CurrentFeatures =>
  Object.fromEntries(Object.entries(features).filter(([name]) => RESTRICTIONS.includes(name)))

/** The features available to the user at their current location. */
export const useCurrentFeatures = defineStore('currentFeatures', () => {
  const features = shallowRef<Readonly<CurrentFeatures>>({})
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  /** True once a request has succeeded since the page loaded. */
  const known = ref(false)
  const polling = ref(false)
  let inFlight: Promise<void> | null = null
  /** Whether `features` came from a response for the user's present location. */
  let isCurrent = false
  const beginRequest = createRequestGuard()

  const replace = (reply: CurrentFeatures) => (features.value = reply)

  /** Never rejects. Concurrent callers share the request in flight. */
  const fetch = (): Promise<void> => (inFlight ??= sendRequest())

  /** Call this after a move. Ignores the request in flight, which may be for the place that the user just left. */
  function refetch(): Promise<void> {
    inFlight = null
    isCurrent = false
    return fetch()
  }

  async function sendRequest() {
    const isNewest = beginRequest()
    status.value = RequestStatus.PENDING
    const reply = await fetchCurrentFeatures().catch(() => null)
    if (!isNewest()) return
    inFlight = null
    if (reply) isCurrent = known.value = true
    replace(reply ?? (isCurrent ? features.value : onlyRestrictions(features.value)))
    status.value = isCurrent ? RequestStatus.RESPONDED : RequestStatus.UNINITIALIZED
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
    isCurrent = false
    replace({})
    status.value = RequestStatus.UNINITIALIZED
  }

  return { features, status, known, polling, fetch, refetch, replace, startPolling, stopPolling }
})
