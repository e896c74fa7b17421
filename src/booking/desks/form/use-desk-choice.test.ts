/*
 * Runs `useDeskChoice` without a component and checks the two time fields and the planned
 * intervals. `openForm` builds the inputs and returns the form together with helpers that act as
 * the user, the clock or other people. Helpers that replace the schedule have to be awaited,
 * because the form reacts to it in watchers. Choosing days or times takes effect at once.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { nextTick, shallowReactive } from 'vue'
import { toWallClock } from '../../../base/time/time-zone'
import type { TimeRange } from '../../../base/time/time-utils'
import { toInstant } from '../../../base/time/zoned-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import type { DeskSchedule } from '../rules/desk-schedule'
import { useDeskChoice } from './use-desk-choice'

/**
 * In January this zone is eight hours behind UTC, so 18:00 here is already 02:00 of the next day
 * in UTC. A day taken from UTC would be wrong for late hours.
 */
const tz = 'America/Los_Angeles'
/** "14 09:00" is that time on January 14. */
const at = (text: string) => toInstant(`2026-01-${text.replace(' ', 'T')}`, tz)
const range = (start: string, end: string) => ({ start: at(start), end: at(end) })

interface Given {
  /**
   * Zero allows booking for the same day only. With 14, the last day on offer is January 28.
   */
  daysAhead?: number
  isHourly?: boolean
  edited?: TimeRange
  searchFilter?: TimeRange
  defaultDate?: number
  others?: TimeRange[]
}

/**
 * The clock starts at 10:07, between two quarter hours, to show that a booking can start right
 * now. `searchFilter` and `defaultDate` go to the form as they are, while `edited` and `others`
 * become part of the schedule.
 */
function openForm({ daysAhead = 14, isHourly = true, edited, others = [], ...prefill }: Given) {
  setActivePinia(createPinia())
  // Has to come before `useDeskChoice`, which prefills the form immediately and reads the advance
  // booking period for it.
  useCurrentBuilding().replace({ tz, deskAdvanceBookingPeriod: daysAhead })
  const toEvents = (booked: TimeRange[]) => booked.map(each => ({ ...each, reservedByCurrentUser: false }))
  const schedule: DeskSchedule = {
    now: at('14 10:07'),
    tz,
    hours: { start: '09:00', end: '18:00' },
    isHourly,
    events: toEvents(others),
    edited,
  }
  // Only the top level is reactive. The form notices a new schedule object, but not a change
  // inside the old one, which is why `change` builds a copy.
  const inputs = shallowReactive({ schedule, ...prefill })
  const choice = useDeskChoice(inputs)
  async function change(next: Partial<DeskSchedule>) {
    inputs.schedule = { ...inputs.schedule, ...next }
    await nextTick()
  }
  return {
    ...choice,
    // Assigns through the setter, so it counts as the user's choice. Dates need two digits, since
    // 5 would give "2026-01-5".
    selectDays: (...dates: number[]) =>
      (choice.selection.value = { type: 'multi', days: dates.map(date => `2026-01-${date}`) }),
    setNow: (text: string) => change({ now: at(text) }),
    setEdited: (booking: TimeRange) => change({ edited: booking }),
    /** Replaces the bookings of others. */
    setOthers: (...booked: TimeRange[]) => change({ events: toEvents(booked) }),
    /** Both fields, such as "14:00-16:00". An empty field is "". */
    fields: () =>
      [choice.startTime.value, choice.endTime.value]
        .map(time => (time === null ? '' : new Date(toWallClock(time, tz)).toISOString().slice(11, 16)))
        .join('-'),
  }
}

// Without any input no day is selected, so there is no interval. A date in the address brings only
// a start, and the end follows an hour later. January 30 lies beyond the limit of January 28, so
// the form falls back to today and starts at 10:07.
test.each<[string, Given, TimeRange[]]>([
  ['nothing given', {}, []],
  ['searched hours', { searchFilter: range('15 14:00', '15 16:00') }, [range('15 14:00', '15 16:00')]],
  [
    'a search over two days',
    { searchFilter: range('15 14:00', '16 16:00') },
    [range('15 14:00', '15 16:00'), range('16 14:00', '16 16:00')],
  ],
  ['a date in the address', { defaultDate: at('16 13:00') }, [range('16 13:00', '16 14:00')]],
  ['a date too far ahead', { defaultDate: at('30 13:00') }, [range('14 10:07', '14 11:15')]],
  ['no advance booking', { daysAhead: 0 }, [range('14 10:07', '14 11:15')]],
  ['a booking to change', { edited: range('15 09:10', '15 09:40') }, [range('15 09:10', '15 09:40')]],
])('the form opens with %s', (_, given, expected) => {
  expect(openForm(given).plan.value.intervals).toEqual(expected)
})

// At 07:00 on the 15th the selected 14th is over, so the form prefills itself with the new day.
// The desk opens at 09:00, hence 09:00 to 10:00.
test('switches to the new day after midnight when only same-day booking is allowed', async () => {
  const { plan, setNow } = openForm({ daysAhead: 0 })
  await setNow('15 07:00')
  expect(plan.value.intervals).toEqual([range('15 09:00', '15 10:00')])
})

// Both ends lie after closing time at 18:00, which only the edited booking may keep. Adding or
// choosing the 16th limits the end to 18:00. Going back to the 15th restores it, because the form
// still remembers the proposed hours.
test.each(['15 19:00', '16 02:00'])('an edited booking keeps its end at %s on its own day only', end => {
  const form = openForm({ edited: range('15 09:00', end) })
  const own = form.fields()
  expect(form.plan.value.intervals).toEqual([range('15 09:00', end)])
  form.selectDays(15, 16)
  expect(form.fields()).toBe('09:00-18:00')
  form.selectDays(16)
  expect(form.fields()).toBe('09:00-18:00')
  form.selectDays(15)
  expect(form.fields()).toBe(own)
})

type Form = ReturnType<typeof openForm>
/**
 * The day comes first, since without one there are no end times to choose from. Afterwards 14:00
 * to 16:00 counts as picked and no longer moves by itself.
 */
function pickAfternoon(form: Form) {
  form.selectDays(15)
  form.pickTimes({ start: at('15 14:00') })
  form.pickTimes({ end: at('15 16:00') })
}

// A missing time in the expected text is an empty field, so "-16:00" has no start. Replacing the
// 15th by another day may move picked times, while adding a day or a booking by others may only
// clear them.
test.each<[string, Given, (form: Form) => unknown, string]>([
  [
    'picked hours stay while others book around them',
    {},
    form => form.setOthers(range('15 12:00', '15 14:00')),
    '14:00-16:00',
  ],
  [
    'a picked start that somebody books becomes empty',
    {},
    form => form.setOthers(range('15 14:30', '15 15:00')),
    '-16:00',
  ],
  [
    'a picked end that somebody books becomes empty',
    {},
    form => form.setOthers(range('15 15:00', '15 17:00')),
    '14:00-',
  ],
  [
    'an empty field stays empty when the time is free again',
    {},
    async form => {
      await form.setOthers(range('15 14:00', '15 15:00'))
      // Without arguments this removes the bookings of others, so 14:00 is free again.
      await form.setOthers()
    },
    '-16:00',
  ],
  [
    'the other days keep the picked hours when somebody books out the first day',
    {},
    form => {
      form.selectDays(15, 16)
      // The 15th is now full from opening to closing and drops out. The picked hours carry over to
      // the 16th, which leaves one interval.
      return form.setOthers(range('15 09:00', '15 18:00'))
    },
    '14:00-16:00',
  ],
  ['another day keeps the picked hours', {}, form => form.selectDays(16), '14:00-16:00'],
  [
    'another day moves a start that is taken there',
    { others: [range('16 14:00', '16 15:00')] },
    form => form.selectDays(16),
    '09:00-10:00',
  ],
  [
    'the first picked day replaces the searched one',
    { searchFilter: range('15 14:00', '15 16:00') },
    form => form.selectDays(15, 16),
    '14:00-16:00',
  ],
  [
    'an added day clears a start that is taken there',
    { others: [range('14 14:00', '14 15:00')] },
    form => form.selectDays(15, 14),
    '-16:00',
  ],
  [
    'searched hours that somebody books become empty',
    { searchFilter: range('15 14:00', '15 16:00') },
    form => form.setOthers(range('15 14:00', '15 15:00')),
    '-16:00',
  ],
  [
    'a start from the address that somebody books becomes empty',
    { defaultDate: at('15 14:00') },
    form => form.setOthers(range('15 14:00', '15 16:00')),
    '-15:00',
  ],
  [
    'default hours move when somebody books them',
    { defaultDate: at('15 00:00') },
    form => form.setOthers(range('15 09:00', '15 10:00')),
    '10:00-11:00',
  ],
  [
    'default hours that were submitted become empty when somebody books them',
    { defaultDate: at('15 00:00') },
    form => {
      form.selectDays(15, 16)
      // Turns the default hours into picked ones. Without this step the same booking moves them to
      // 10:00-11:00, as in the case before.
      form.acceptTimes()
      return form.setOthers(range('15 09:00', '15 10:00'))
    },
    '-10:00',
  ],
  [
    'an untouched form follows the edited booking',
    { edited: range('15 14:00', '15 16:00') },
    form => form.setEdited(range('15 15:00', '15 17:00')),
    '15:00-17:00',
  ],
  ['a picked start that has passed becomes now', {}, form => form.setNow('15 14:20'), '14:20-16:00'],
  [
    'a new start moves an end that it makes impossible',
    {},
    form => form.pickTimes({ start: at('15 15:30') }),
    '15:30-16:30',
  ],
])('%s', async (_, given, happen, expected) => {
  const form = openForm(given)
  // Cases that prefill times keep them. `others` alone does not count as a prefill.
  if (!given.searchFilter && !given.edited && !given.defaultDate) pickAfternoon(form)
  await happen(form)
  expect(form.fields()).toBe(expected)
  // Two filled fields such as "14:00-16:00" have 11 characters and must give exactly one interval,
  // which also proves that a searched or fully booked day is gone. With an empty field nothing can
  // be booked.
  expect(form.plan.value.intervals).toHaveLength(expected.length === 11 ? 1 : 0)
})
