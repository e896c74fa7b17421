import { defineStore } from 'pinia'
import { computed, ref } from 'vue'

const MINUTE = 60000
const QUARTER_HOUR = 15 * MINUTE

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

  const midnight = (days: number) => {
    const day = new Date(now.value)
    return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days).getTime()
  }

  return {
    /** Milliseconds since 1970. */
    now,
    /** The borders of today on the device's own calendar. */
    startOfDay: computed(() => midnight(0)),
    endOfDay: computed(() => midnight(1) - 1),
    getNextQuarterHour: computed(() => now.value + QUARTER_HOUR - (now.value % QUARTER_HOUR)),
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
