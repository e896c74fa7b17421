import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { endOfDeviceDay, nextQuarterHour } from '../base/time/time-utils'
import { MINUTE } from '../base/time/time-zone'

/** The app's shared clock. It ticks on every full minute, so that all time-dependent values update together. */
export const useTime = defineStore('time', () => {
  const now = ref(Date.now())
  let timer: number | undefined

  const updateTime = () => {
    now.value = Date.now()
  }
  /** Recomputes the delay on every tick, because the device may sleep or its clock may be changed. */
  function tick() {
    updateTime()
    timer = window.setTimeout(tick, MINUTE - (now.value % MINUTE))
  }

  return {
    /** Milliseconds since 1970. */
    now,
    /** The start and end of today in the device's time zone. */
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
