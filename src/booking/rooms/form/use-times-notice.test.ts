/*
 * Drives the notice through successive changes to one shared `times` ref, so each expectation
 * depends on the state the previous one left.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import { HOUR } from '../../../base/time/time-zone'
import type { RoomTimes } from './room-times'
import { useTimesNotice } from './use-times-notice'

test('announces new options only if they change the selected day or times', async () => {
  setActivePinia(createPinia())
  const times = ref({ day: '1970-01-01', start: HOUR, end: 2 * HOUR, startTimes: [0], endTimes: [0] } as RoomTimes)
  const notice = useTimesNotice(() => times.value)
  const after = (changes: Partial<RoomTimes>) => {
    Object.assign(times.value, changes)
    // Vue runs the pending watcher before this callback, so the notice read here already reflects
    // the change.
    return nextTick(() => notice.value)
  }
  expect(await after({ startTimes: [1] })).toBe('')
  expect(await after({ endTimes: [1], end: 3 * HOUR })).toMatch(/^New end times/)
  // Only the start options differ here, so the watcher assigns nothing and the earlier text stays.
  expect(await after({ startTimes: [2] })).toMatch(/^New end times/)
  expect(await after({ startTimes: [3], day: '1970-01-02' })).toMatch(/^New start and end times/)
})
