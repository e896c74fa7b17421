import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import type { TempPrefs } from '../../base/records/comfort'
import type { Id, Ms } from '../../base/records/common'
import { fetchLearningData } from './learning-data'

/** The temperature preferences that the building has learned for the user's air zone. */
export const useLearningData = defineStore('learningData', () => {
  const data = shallowRef<TempPrefs>({})
  const loading = ref(false)
  /** True if the last request failed. */
  const hasFailed = ref(false)
  /** Add this to the device's clock to get the time of day in the building. */
  const clockOffset = ref<Ms>(0)
  const beginRequest = createRequestGuard()
  let cached = { zone: '', at: 0 }

  const isNewerThan = (age: Ms, building: string, zoneId: Id) =>
    cached.zone === `${building}/${zoneId}` && Date.now() - cached.at < age

  function clear() {
    beginRequest()
    cached = { zone: '', at: 0 }
    data.value = {}
    loading.value = false
  }

  /** Never rejects. If the request fails, earlier data for the same zone is kept. */
  async function fetch(building: string, zoneId: Id): Promise<void> {
    if (cached.zone !== `${building}/${zoneId}`) clear()
    cached.zone = `${building}/${zoneId}`
    const isNewest = beginRequest()
    loading.value = true
    const reply = await fetchLearningData(building, zoneId).catch(() => null)
    if (!isNewest()) return
    loading.value = false
    hasFailed.value = !reply
    if (!reply) return
    data.value = reply
    cached.at = Date.now()
    if (typeof reply.bldg_time === 'number') clockOffset.value = reply.bldg_time - cached.at
  }

  return { data, loading, hasFailed, clockOffset, isNewerThan, clear, fetch }
})
