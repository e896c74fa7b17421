/*
 * Holds a provisional day, hours and coworkers, and derives from them what a picker displays.
 * Fields that the user has not set follow the building's remaining opening hours, which shrink as
 * the current time advances. Choosing a day discards the chosen hours, and choosing a start
 * discards the end, so the natural order is day, start, end. A watcher empties the draft once its
 * day or end has passed.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Day, Ms } from '../../base/records/common'
import type { PinnedCoworker } from '../../base/records/search'
import type { TimeRange } from '../../base/time/time-utils'
import { toDayText } from '../../base/time/zoned-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useTime } from '../../data/time-store'
import { getEndOptions, getOpeningHours, getStartOptions } from './hours'

/** The day, hours and coworkers in the bar's chips. The map does not use them until they are submitted. */
export function useHoursDraft() {
  const building = useCurrentBuilding()
  const time = useTime()
  /**
   * The user's explicit choices; unset fields default from the current time. `end` is null after a start is chosen,
   * until an end is chosen.
   */
  const choice = ref<{ day?: Day; start?: Ms; end?: Ms | null }>({})
  const coworkers = shallowRef<PinnedCoworker[]>([])

  function getRemainingHours(day: Day): TimeRange {
    const { start, end } = getOpeningHours(day, { ...building.data, tz: building.tz })
    // At 10:07, a building that opened at 08:00 has hours from 10:07. After closing time `start`
    // exceeds `end`, which is how `isAfterHours` recognises it.
    return { start: Math.max(start, time.now), end }
  }

  const today = computed(() => toDayText(time.now, building.tz))
  const defaultHours = computed(() => getRemainingHours(today.value))
  const day = computed(() => choice.value.day ?? today.value)
  const dayHours = computed(() => getRemainingHours(day.value))
  // A chosen start that has passed moves along with the clock.
  const start = computed(() => Math.max(choice.value.start ?? dayHours.value.start, time.now))
  // `??` would not do here: null means that an end must still be chosen, and would turn into the
  // closing time.
  const end = computed(() => (choice.value.end === undefined ? dayHours.value.end : choice.value.end))
  // These are timestamps, not times of day, so the same hours on another day do not count as the
  // default.
  const isDefault = computed(() => start.value === defaultHours.value.start && end.value === defaultHours.value.end)

  function reset() {
    choice.value = {}
    coworkers.value = []
  }
  // An end that is null or unset counts as Infinity, so a half-finished choice expires only with
  // its day.
  watch(
    () => day.value < today.value || (choice.value.end ?? Infinity) < time.now,
    hasPassed => hasPassed && reset(),
  )

  return reactive({
    today,
    /** The rest of today's opening hours. */
    defaultHours,
    day,
    start,
    end,
    isDefault,
    coworkers,
    isAfterHours: computed(() => dayHours.value.start > dayHours.value.end),
    startOptions: computed(() => getStartOptions(dayHours.value)),
    endOptions: computed(() => getEndOptions({ start: start.value, end: dayHours.value.end })),
    canSubmit: computed(() => end.value !== null && (!isDefault.value || coworkers.value.length > 0)),
    chooseDay: (chosen: Day) => (choice.value = { day: chosen }),
    // Stores the displayed day too. Otherwise a choice made under the default day would slide to
    // the next day at midnight instead of expiring.
    chooseStart: (chosen: Ms) => (choice.value = { day: day.value, start: chosen, end: null }),
    chooseEnd: (chosen: Ms) => (choice.value = { ...choice.value, day: day.value, end: chosen }),
    fill(hours: TimeRange, people: readonly PinnedCoworker[]) {
      // Hours that began before midnight are filed under today, because the day of their start
      // would already count as passed.
      choice.value = { day: toDayText(Math.max(hours.start, time.now), building.tz), ...hours }
      coworkers.value = [...people]
    },
    reset,
  })
}

export type HoursDraft = ReturnType<typeof useHoursDraft>
