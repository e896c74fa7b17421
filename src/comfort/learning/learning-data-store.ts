import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import type { TempPrefs } from '../../base/records/comfort'
import type { Id, Ms } from '../../base/records/common'
import { fetchLearningData } from './learning-data'

/** What the building has learned about the air where the user sits. */
export const useLearningData = defineStore('learningData', () => {
  const data = shallowRef<TempPrefs>({})
  const loading = ref(false)
  /** From the device's clock to the time of day in the building. */
  const clockOffset = ref<Ms>(0)
  const beginRequest = createRequestGuard()
  let known = { zone: '', at: 0 }

  const isNewerThan = (age: Ms, building: string, zoneId: Id) =>
    known.zone === `${building}/${zoneId}` && Date.now() - known.at < age

  function forget() {
    beginRequest()
    known = { zone: '', at: 0 }
    data.value = {}
    loading.value = false
  }

  /** Never fails: what is known of the same zone stays until there is something better. */
  async function fetch(building: string, zoneId: Id): Promise<void> {
    if (known.zone !== `${building}/${zoneId}`) forget()
    known.zone = `${building}/${zoneId}`
    const isNewest = beginRequest()
    loading.value = true
    const reply = await fetchLearningData(building, zoneId).catch(() => null)
    if (!isNewest()) return
    loading.value = false
    if (!reply) return
    data.value = reply
    known.at = Date.now()
    if (reply.bldg_time !== undefined) clockOffset.value = reply.bldg_time - known.at
  }

  return { data, loading, clockOffset, isNewerThan, forget, fetch }
})
