import { computed, ref, shallowRef, watch } from 'vue'
import type { Day, Ms } from '../../../base/records/common'
import { addDays } from '../../../base/time/days'
import type { TimeRange } from '../../../base/time/time-utils'
import { toDayText } from '../../../base/time/zoned-time'
import { useBuildingTime } from '../../../data/place/building-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { getSelectedDays, selectDays, type DaySelection } from '../rules/day-selection'
import { getBookedOutDays, getOwnDays } from '../rules/desk-days'
import { planBooking } from '../rules/desk-plan'
import { hasDayEnded, type DeskSchedule } from '../rules/desk-schedule'
import { getEndTimeOptions, getStartTimeOptions, keepTime } from '../rules/desk-times'

interface Inputs {
  readonly schedule: DeskSchedule
  /** The hours that the user searched for. */
  readonly searchFilter?: TimeRange | undefined
  /** The day and start time from the URL. */
  readonly defaultDate?: Ms | undefined
}

/**
 * The days and times of the desk form. Stores only the user's selection; the bookable intervals are computed from it.
 */
export function useDeskChoice(inputs: Inputs) {
  const building = useCurrentBuilding()
  const { getDisabledDates } = useBuildingTime()
  const selection = shallowRef(selectDays('multi'))
  const chosenStart = ref<Ms | null>(null)
  const chosenEnd = ref<Ms | null>(null)

  const dayOf = (time: Ms) => toDayText(time, inputs.schedule.tz)
  /** A booking that ends at midnight belongs to the day before. */
  const daysOf = ({ start, end }: TimeRange) => [dayOf(start), dayOf(Math.max(start, end - 1))] as const
  const today = computed(() => dayOf(inputs.schedule.now))
  const daysAhead = computed(() => building.data.deskAdvanceBookingPeriod)
  const hasFutureBooking = computed(() => daysAhead.value !== 0)

  const calendar = computed(() => ({
    dateRangeLimits: { start: today.value, end: addDays(today.value, daysAhead.value) },
    disabledDates: [...getDisabledDates(daysAhead.value), ...getBookedOutDays(inputs.schedule)],
    initialSelections: getOwnDays(inputs.schedule),
  }))

  /**
   * With same-day booking only, the form has no calendar to show why today is unavailable. Today then counts as
   * bookable until closing time, and the server's error gives the reason.
   */
  function isBookable(day: Day) {
    if (hasDayEnded(day, inputs.schedule)) return false
    const { dateRangeLimits, disabledDates } = calendar.value
    return !hasFutureBooking.value || (day <= dateRangeLimits.end && !disabledDates.includes(day))
  }

  const selectedDays = computed(() => getSelectedDays(selection.value))
  const days = computed(() => selectedDays.value.filter(isBookable))
  const isPastBookingHours = computed(
    () => !days.value.length && selectedDays.value.includes(today.value) && hasDayEnded(today.value, inputs.schedule),
  )

  const hourlyDays = computed(() => (inputs.schedule.isHourly ? [...days.value].sort() : []))
  const startTimes = computed(() => {
    const [firstDay] = hourlyDays.value
    return firstDay ? getStartTimeOptions(firstDay, inputs.schedule) : []
  })
  const startTime = computed(() => keepTime(chosenStart.value, startTimes.value, inputs.schedule.tz))
  const endTimes = computed(() =>
    startTime.value === null ? [] : getEndTimeOptions(startTime.value, hourlyDays.value.at(-1)!, inputs.schedule),
  )
  const endTime = computed(() => keepTime(chosenEnd.value, endTimes.value, inputs.schedule.tz))

  const plan = computed(() => {
    const isRange = selection.value.type === 'range'
    return planBooking(
      { days: days.value, isRange, startTime: startTime.value, endTime: endTime.value },
      inputs.schedule,
    )
  })

  /** An omitted `start` or `end` is set to the value that its field currently displays. */
  function setTimes({ start = startTime.value, end = endTime.value }: Partial<TimeRange<Ms | null>>) {
    chosenStart.value = start
    chosenEnd.value = end
  }

  function switchSelectionType(type: DaySelection['type']) {
    const { edited, isHourly } = inputs.schedule
    if (edited && isHourly) {
      selection.value = selectDays(type, ...daysOf(edited))
    } else {
      selection.value = selectDays(type)
      setTimes({ start: null, end: null })
    }
  }

  function getDefaultDay(): Day | null {
    if (!hasFutureBooking.value) return today.value
    if (!inputs.defaultDate) return null
    const { start, end } = calendar.value.dateRangeLimits
    const day = dayOf(inputs.defaultDate)
    return start <= day && day <= end ? day : today.value
  }

  function prefill() {
    const given = inputs.schedule.edited ?? inputs.searchFilter
    if (given) {
      const [first, last] = daysOf(given)
      selection.value = selectDays(first === last ? 'multi' : 'range', first, last)
      setTimes(given)
      if (last >= today.value && (hasFutureBooking.value || inputs.schedule.edited)) return
    }
    const day = getDefaultDay()
    selection.value = selectDays('multi', day)
    if (inputs.defaultDate && dayOf(inputs.defaultDate) === day) chosenStart.value = inputs.defaultDate
  }

  watch(() => inputs.searchFilter, prefill, { immediate: true })
  watch(today, today => selectedDays.value.every(day => day < today) && prefill())

  return {
    hasFutureBooking,
    calendar,
    selection,
    switchSelectionType,
    /** The selected days that can be booked. */
    days,
    isPastBookingHours,
    startTimes,
    startTime,
    endTimes,
    endTime,
    setTimes,
    plan,
  }
}
