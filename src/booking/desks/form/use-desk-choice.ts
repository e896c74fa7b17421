import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Day, Ms } from '../../../base/records/common'
import { addDays } from '../../../base/time/days'
import type { TimeRange } from '../../../base/time/time-utils'
import { getStartOfDay, toDayText } from '../../../base/time/zoned-time'
import { useBuildingTime } from '../../../data/place/building-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { getSelectedDays, selectDays, type DaySelection } from '../rules/day-selection'
import { getBookedOutDays, getOthersDays, getOwnDays } from '../rules/desk-days'
import { planBooking } from '../rules/desk-plan'
import { getEditedDay, hasDayEnded, type DeskSchedule } from '../rules/desk-schedule'
import { useDeskTimes } from './use-desk-times'

interface Inputs {
  readonly schedule: DeskSchedule
  /** The hours that the user searched for. */
  readonly searchFilter?: TimeRange | undefined
  /** The day and start time from the URL. */
  readonly defaultDate?: Ms | undefined
}

/** The days and times of the desk form. The bookable intervals are computed from them. */
export function useDeskChoice(inputs: Inputs) {
  const building = useCurrentBuilding()
  const { getDisabledDates } = useBuildingTime()
  const selection = shallowRef(selectDays('multi'))
  const isTouched = ref(false)
  /** The selection that came from the search. The first day that the user picks replaces it. */
  let searched: DaySelection | undefined

  const dayOf = (time: Ms) => toDayText(time, inputs.schedule.tz)
  /** A booking that ends at midnight belongs to the day before. */
  const daysOf = ({ start, end }: TimeRange) => [dayOf(start), dayOf(Math.max(start, end - 1))] as const
  const today = computed(() => dayOf(inputs.schedule.now))
  const daysAhead = computed(() => building.data.deskAdvanceBookingPeriod)
  const hasFutureBooking = computed(() => daysAhead.value !== 0)
  const dateRangeLimits = computed(() => ({ start: today.value, end: addDays(today.value, daysAhead.value) }))
  const nonWorkingDays = computed(() => getDisabledDates(daysAhead.value))
  const bookedOutDays = computed(() => getBookedOutDays(inputs.schedule))
  const othersDays = computed(() => getOthersDays(inputs.schedule))

  const selectedDays = computed(() => getSelectedDays(selection.value))
  /** The selected days that the building offers. */
  const openDays = computed(() =>
    selectedDays.value.filter(day => {
      if (hasDayEnded(day, inputs.schedule)) return false
      return !hasFutureBooking.value || (day <= dateRangeLimits.value.end && !nonWorkingDays.value.includes(day))
    }),
  )
  /**
   * The selected days that can be booked. With same-day booking only, the form has no calendar to show why today is
   * unavailable. Today then counts as bookable until closing time, and the server's error gives the reason.
   */
  const days = computed(() =>
    openDays.value.filter(day => !hasFutureBooking.value || !bookedOutDays.value.includes(day)),
  )
  const isPastBookingHours = computed(
    () =>
      !openDays.value.length && selectedDays.value.includes(today.value) && hasDayEnded(today.value, inputs.schedule),
  )

  const times = useDeskTimes(
    reactive({
      schedule: computed(() => inputs.schedule),
      days: computed(() => (inputs.schedule.isHourly ? [...days.value].sort() : [])),
    }),
  )
  const plan = computed(() =>
    planBooking({ days: days.value, startTime: times.startTime.value, endTime: times.endTime.value }, inputs.schedule),
  )
  /** The selected days that others have booked completely, or at least during the selected hours. */
  const takenDays = computed(() =>
    openDays.value.filter(
      day => plan.value.takenDays.includes(day) || (!days.value.includes(day) && othersDays.value.includes(day)),
    ),
  )
  /** The selected days without those that are over or that the user has booked already. */
  const chosenDays = computed(() =>
    openDays.value.filter(day => days.value.includes(day) || takenDays.value.includes(day)),
  )

  const calendar = computed(() => {
    // A selected day that somebody has booked since can still be deselected.
    const singleDays = selection.value.type === 'multi' ? takenDays.value : []
    return {
      dateRangeLimits: dateRangeLimits.value,
      disabledDates: [...nonWorkingDays.value, ...bookedOutDays.value.filter(day => !singleDays.includes(day))],
      initialSelections: getOwnDays(inputs.schedule),
    }
  })

  /** Selects days for the user. A picked start that is taken on an added day must not move the other days. */
  function chooseDays(next: DaySelection) {
    const before = days.value
    isTouched.value = true
    const replaced = selection.value === searched ? getSelectedDays(searched) : []
    selection.value = next.type === 'multi' ? { ...next, days: next.days.filter(day => !replaced.includes(day)) } : next
    const isAdding = before.length > 0 && before.every(day => days.value.includes(day))
    times.update({ mayMove: !isAdding })
  }

  function switchSelectionType(type: DaySelection['type']) {
    const { edited, isHourly } = inputs.schedule
    if (edited && isHourly) {
      selection.value = selectDays(type, getEditedDay(edited, inputs.schedule))
      times.update({ mayMove: true })
    } else {
      selection.value = selectDays(type)
      times.propose({ start: null, end: null })
    }
  }

  function pickTimes(picked: Partial<TimeRange>) {
    isTouched.value = true
    times.pick(picked)
  }

  function getDefaultDay(): Day | null {
    if (!hasFutureBooking.value) return today.value
    if (!inputs.defaultDate) return null
    const { start, end } = dateRangeLimits.value
    const day = dayOf(inputs.defaultDate)
    return start <= day && day <= end ? day : today.value
  }

  function prefill() {
    const { schedule, searchFilter } = inputs
    const { edited } = schedule
    if (edited) {
      const day = getEditedDay(edited, schedule)
      selection.value = selectDays('multi', day)
      // Once the booking runs past midnight, it starts now instead of at the same time of day.
      times.propose({ start: Math.max(edited.start, getStartOfDay(day, schedule.tz)), end: edited.end })
      if (day >= today.value) return
    } else if (searchFilter) {
      const [first, last] = daysOf(searchFilter)
      selection.value = searched = selectDays(first === last ? 'multi' : 'range', first, last)
      times.propose(searchFilter)
      if (last >= today.value && hasFutureBooking.value) return
    }
    const day = getDefaultDay()
    selection.value = selectDays('multi', day)
    const { defaultDate } = inputs
    if (defaultDate && dayOf(defaultDate) === day) times.propose({ start: defaultDate, end: null })
    else times.update({ mayMove: true })
  }

  watch(() => inputs.searchFilter, prefill, { immediate: true })
  watch(today, today => selectedDays.value.every(day => day < today) && prefill())
  // Until the user changes something, the form follows a change of the booking on another device.
  watch([() => inputs.schedule.edited?.start, () => inputs.schedule.edited?.end], () => isTouched.value || prefill())

  return {
    hasFutureBooking,
    calendar,
    selection: computed({ get: () => selection.value, set: chooseDays }),
    switchSelectionType,
    days,
    chosenDays,
    takenDays,
    isPastBookingHours,
    ...times,
    pickTimes,
    plan,
  }
}
