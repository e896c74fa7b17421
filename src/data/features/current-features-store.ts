import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { usePhone } from '../../base/phone'
import { Poller } from '../../base/poller'
import { createRequestGuard } from '../../base/request-guard'
import type { CurrentFeatures } from '../../base/records/features'
import { RequestStatus } from '../../base/request-status'
import { fetchCurrentFeatures } from './current-features-api'

const PERIOD = 60000
/** No screen opens before the first good answer, so that one is asked for more eagerly. */
const FIRST_PERIOD = 2000

/** What the user may use in their present place. */
export const useCurrentFeatures = defineStore('currentFeatures', () => {
  const features = shallowRef<Readonly<CurrentFeatures>>({})
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  /** There has been a good answer since the page was loaded. */
  const known = ref(false)
  const polling = ref(false)
  let running: Promise<void> | null = null
  const beginRequest = createRequestGuard()

  const replace = (reply: CurrentFeatures) => (features.value = reply)

  /** Settles without failing; whoever asks while a request runs gets its answer. */
  const fetch = (): Promise<void> => (running ??= ask())

  /** The answer on its way may be about the place that the user has just left. */
  function refetch(): Promise<void> {
    running = null
    return fetch()
  }

  async function ask() {
    const isNewest = beginRequest()
    status.value = RequestStatus.PENDING
    const reply = await fetchCurrentFeatures().catch(() => null)
    if (!isNewest()) return
    running = null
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
    // An answer that is still on its way belongs to nobody any more.
    running = null
    beginRequest()
    replace({})
    status.value = RequestStatus.UNINITIALIZED
  }

  return { features, status, known, polling, fetch, refetch, replace, startPolling, stopPolling }
})
