/*
 * Keeps the weather of one building at a time, together with the status of its latest request.
 * `fetch` and `clear` both take a new turn from the shared request guard, so that only the newest
 * turn may write its outcome. `followWeather` reads `loaded` after a fetch to choose between the
 * hourly and the one-minute interval.
 */
import { defineStore } from 'pinia'
import { fallback, looseObject, number, optional, string } from 'valibot'
import { computed, ref } from 'vue'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { Id } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'

interface Weather {
  icon: string
  /** Degrees Fahrenheit. */
  temp?: number | undefined
}

const reply = looseObject({
  current: looseObject({ icon: fallback(string(), ''), temp: fallback(optional(number()), undefined) }),
})

/** The weather at the user's building. */
export const useWeather = defineStore('weather', () => {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const current = ref<Weather | null>(null)
  const beginRequest = createRequestGuard()

  function clear() {
    // Called for its side effect: a fetch still under way stops being the newest, so its late
    // response cannot refill the cleared store.
    beginRequest()
    current.value = null
    status.value = RequestStatus.UNINITIALIZED
  }

  /** Never rejects: a failed request clears the weather. */
  async function fetch(buildingId: Id): Promise<void> {
    const isNewest = beginRequest()
    // `current` is kept here, so a refresh goes on showing the old icon and temperature while
    // `loaded` is false.
    status.value = RequestStatus.PENDING
    try {
      const path = `/building/${encodeURIComponent(buildingId)}/weather/`
      const response = parseReply(reply, await request('json', 'GET', path))
      if (!isNewest()) return
      current.value = response.current
      status.value = RequestStatus.RESPONDED
    } catch {
      // The failure of an outdated request must not erase the weather that a newer one has stored.
      if (isNewest()) clear()
    }
  }

  return {
    status,
    icon: computed(() => current.value?.icon ?? ''),
    temp: computed(() => current.value?.temp),
    loaded: computed(() => status.value === RequestStatus.RESPONDED),
    fetch,
    clear,
  }
})
