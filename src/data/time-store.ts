import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { endOfDeviceDay, nextQuarterHour } from '../base/time/time-utils'
import { MINUTE } from '../base/time/time-zone'

/** The app's one clock: it moves on the minute, so that everything that depends on the time changes together. */
export const useTime = defineStore('time', () => {
  const now = ref(Date.now())
  let timer: number | undefined

  const updateTime = () => {
    now.value = Date.now()
  }
  /** The device may sleep and its clock may be set, so each minute is aimed at anew. */
  function tick() {
    updateTime()
    timer = window.setTimeout(tick, MINUTE - (now.value % MINUTE))
  }

  return {
    /** Milliseconds since 1970. */
    now,
    /** The borders of today on the device's own calendar. */
    startOfDay: computed(() => new Date(now.value).setHours(0, 0, 0, 0)),
    endOfDay: computed(() => endOfDeviceDay(now.value)),
    getNextQuarterHour: computed(() => nextQuarterHour(now.value)),
    updateTime,
    start() {
      if (timer === undefined) tick()
    },
    stop() {
      clearTimeout(timer)
      timer = undefined
    },
  }
})
