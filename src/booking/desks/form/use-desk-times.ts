import { computed, ref, shallowRef, watch } from 'vue'
import type { Day, Ms } from '../../../base/records/common'
import type { TimeRange } from '../../../base/time/time-utils'
import type { DeskSchedule } from '../rules/desk-schedule'
import {
  getEndTimeOptions,
  getStartTimeOptions,
  keepPickedEnd,
  keepPickedStart,
  keepTime,
  limitEnd,
} from '../rules/desk-times'

/** Null is an empty field. */
type Times = TimeRange<Ms | null>
const NO_TIMES: Times = { start: null, end: null }

interface Inputs {
  readonly schedule: DeskSchedule
  /** The chosen days that can be booked, sorted. Empty if the building books desks by the day. */
  readonly days: readonly Day[]
}

/**
 * The start and end time of the desk form. If somebody else books a time that the user has picked, its field becomes
 * empty until the user chooses again, so that nobody books other hours by accident.
 */
export function useDeskTimes(inputs: Inputs) {
  const times = shallowRef(NO_TIMES)
  /** The hours that were last picked or proposed. Another day starts with them. */
  const preferred = shallowRef(NO_TIMES)
  /** Whether the user has chosen or accepted the times. Default times move when they are no longer available. */
  const isPicked = ref(false)

  const startTimes = computed(() => {
    const [firstDay] = inputs.days
    return firstDay ? getStartTimeOptions(firstDay, inputs.schedule) : []
  })
  const getEndTimes = (start: Ms | null) =>
    start === null || !inputs.days.length ? [] : getEndTimeOptions(start, inputs.days.at(-1)!, inputs.schedule)
  const endTimes = computed(() => {
    const { start, end } = times.value
    return start === null && end !== null ? [end] : getEndTimes(start)
  })

  function keepPicked({ start, end }: Times): Times {
    const { schedule, days } = inputs
    const keptStart = start === null ? null : keepPickedStart(start, startTimes.value, schedule)
    const options = getEndTimes(keptStart)
    const wantedEnd = limitEnd(end, options, days, schedule)
    if (keptStart === null || wantedEnd === null) return { start: keptStart, end: wantedEnd }
    return { start: keptStart, end: keepPickedEnd(wantedEnd, options, schedule) }
  }

  function movePreferred(): Times {
    const { schedule, days } = inputs
    const start = keepTime(preferred.value.start, startTimes.value, schedule.tz)
    const options = getEndTimes(start)
    return { start, end: keepTime(limitEnd(preferred.value.end, options, days, schedule), options, schedule.tz) }
  }

  /** Fits the times to the current options. `mayMove` replaces picked times that are not available. */
  function update({ mayMove }: { mayMove: boolean }) {
    times.value = isPicked.value && !mayMove ? keepPicked(times.value) : movePreferred()
  }

  /** Proposes times. They count as picked if the start is available, because the user has asked for it. */
  function propose(proposed: Times) {
    preferred.value = proposed
    times.value = movePreferred()
    const { start } = times.value
    const isPassed = proposed.start !== null && proposed.start < inputs.schedule.now
    isPicked.value = start !== null && (isPassed || start === proposed.start)
  }

  /** The user picks one of the times. The other stays, unless the new start makes the end impossible. */
  function pick({ start = times.value.start, end = times.value.end }: Partial<Times>) {
    const canMoveEnd = start !== null && end !== null
    isPicked.value = true
    times.value = { start, end: canMoveEnd ? keepTime(end, getEndTimes(start), inputs.schedule.tz) : end }
    preferred.value = { start, end: times.value.end ?? preferred.value.end }
  }

  watch(
    () => inputs.schedule,
    () => update({ mayMove: false }),
  )

  return {
    startTimes,
    startTime: computed(() => times.value.start),
    endTimes,
    endTime: computed(() => times.value.end),
    update,
    propose,
    pick,
    /** The user submits the displayed times. From then on they count as picked. */
    acceptTimes: () => pick({}),
  }
}
