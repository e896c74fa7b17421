import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { usePhone } from '../../base/phone'
import { Poller } from '../../base/poller'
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

  const replace = (reply: CurrentFeatures) => (features.value = reply)

  /** Settles without failing; whoever asks while a request runs gets its answer. */
  function fetch(): Promise<void> {
    running ??= ask().finally(() => (running = null))
    return running
  }

  async function ask() {
    status.value = RequestStatus.PENDING
    try {
      const reply = await fetchCurrentFeatures()
      replace(reply)
      status.value = RequestStatus.RESPONDED
      known.value = true
      const privacy = reply.enablePrivacyScreen?.portfolio
      if (typeof privacy === 'boolean') usePhone().setPrivacyScreen(privacy)
    } catch {
      replace({})
      status.value = RequestStatus.UNINITIALIZED
    }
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
    replace({})
    status.value = RequestStatus.UNINITIALIZED
  }

  return { features, status, known, polling, fetch, replace, startPolling, stopPolling }
})
