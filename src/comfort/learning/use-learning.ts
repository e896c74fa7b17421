import { computed, onScopeDispose, watch } from 'vue'
import { Poller } from '../../base/poller'
import { DAY } from '../../base/time/time-zone'
import { useTime } from '../../data/time-store'
import { airZoneOf, useZone } from '../zone/use-zone'
import { calculateBounds, isAllDefault } from './learning-data'
import { useLearningData } from './learning-data-store'

const PERIOD = 600_000

/** Keeps what is known of the user's air zone up to date while somebody looks at it. */
export function useLearningDataPoll() {
  const zone = useZone()
  const learning = useLearningData()
  const building = () => zone.value.building?.shortname ?? ''
  const zoneId = () => airZoneOf(zone.value)
  const poller = new Poller(
    () => learning.fetch(building(), zoneId()!),
    () => PERIOD,
  )
  watch(
    [building, zoneId],
    ([building, zoneId]) => {
      if (zoneId === undefined) {
        poller.stop()
        learning.forget()
      } else if (learning.isNewerThan(PERIOD, building, zoneId)) poller.postpone()
      else void poller.restart()
    },
    { immediate: true },
  )
  onScopeDispose(() => poller.stop())
}

/** What has been learned, as it counts at this time of day. */
export function useLearning() {
  const zone = useZone()
  const time = useTime()
  const learning = useLearningData()
  const timeOfDay = computed(() => (((time.now + learning.clockOffset) % DAY) + DAY) % DAY)
  const zoneData = computed(() => learning.data.zone)
  return {
    loading: computed(() => learning.loading),
    zoneData,
    userBounds: computed(() => calculateBounds(learning.data.user, timeOfDay.value)),
    zoneBounds: computed(() => calculateBounds(zoneData.value, timeOfDay.value)),
    allGreenTime: computed(() => zoneData.value !== undefined && isAllDefault(zoneData.value)),
    airZoneAvailable: computed(() => airZoneOf(zone.value) !== undefined),
    building: computed(() => ({
      time: timeOfDay.value,
      dayStart: learning.data.bldg_day_start ?? 0,
      dayEnd: learning.data.bldg_day_end ?? 0,
    })),
    temperature: computed(() => zone.value.temperature),
    /** Votes here teach the building something. */
    isLearning: computed(() => airZoneOf(zone.value) !== undefined && !zone.value.feedbackOnly),
  }
}
