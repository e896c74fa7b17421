/*
 * Keeps the learned preferences up to date and evaluates them for the current time.
 * `useLearningDataPoll` watches the user's air zone and fills the shared store, while
 * `useLearning` only reads that store. A view therefore shows no data unless the poll runs
 * somewhere.
 */
import { computed, onScopeDispose, watch } from 'vue'
import { Poller } from '../../base/poller'
import { DAY } from '../../base/time/time-zone'
import { useTime } from '../../data/time-store'
import { airZoneOf, useZone } from '../zone/use-zone'
import { calculateBounds, isAllDefault } from './learning-data'
import { useLearningData } from './learning-data-store'

const PERIOD = 600_000
const RETRY_PERIOD = 30_000

/** Polls the learning data of the user's air zone while the calling component is mounted. */
export function useLearningDataPoll() {
  const zone = useZone()
  const learning = useLearningData()
  const building = () => zone.value.building?.shortname ?? ''
  const zoneId = () => airZoneOf(zone.value)
  // Building and zone are read anew at each poll. The assertion on the zone relies on the watcher
  // below, which stops the poller when there is no air zone.
  const poller = new Poller(
    () => learning.fetch(building(), zoneId()!),
    () => (learning.hasFailed ? RETRY_PERIOD : PERIOD),
  )
  // Runs at once on mounting. Data younger than the period only postpones the next poll, so
  // reopening a page does not fetch again.
  watch(
    [building, zoneId],
    ([building, zoneId]) => {
      if (zoneId === undefined) {
        poller.stop()
        learning.clear()
      } else if (learning.isNewerThan(PERIOD, building, zoneId)) poller.postpone()
      else void poller.restart()
    },
    { immediate: true },
  )
  onScopeDispose(() => poller.stop())
}

/** The learning data, evaluated for the building's current time of day. */
export function useLearning() {
  const zone = useZone()
  const time = useTime()
  const learning = useLearningData()
  // The remainder keeps the sign of the sum, so a day is added before taking it again: -1 h
  // becomes 23 h, and 25 h becomes 1 h.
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
    /** Whether the building learns from votes in this zone. Feedback-only zones do not. */
    isLearning: computed(() => airZoneOf(zone.value) !== undefined && !zone.value.feedbackOnly),
  }
}
