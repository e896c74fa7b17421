import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { nextTick, shallowReactive } from 'vue'
import type { TimeRange } from '../../../base/time/time-utils'
import { toInstant } from '../../../base/time/zoned-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useDeskChoice } from './use-desk-choice'

const tz = 'America/Los_Angeles'
/** "14 09:00" is that time on January 14. */
const at = (text: string) => toInstant(`2026-01-${text.replace(' ', 'T')}`, tz)
const range = (start: string, end: string) => ({ start: at(start), end: at(end) })

interface Given {
  daysAhead?: number
  edited?: TimeRange
  searchFilter?: TimeRange
  defaultDate?: number
}

function openForm({ daysAhead = 14, edited, ...prefill }: Given) {
  setActivePinia(createPinia())
  useCurrentBuilding().replace({ tz, deskAdvanceBookingPeriod: daysAhead })
  const schedule = {
    now: at('14 10:07'),
    tz,
    hours: { start: '09:00', end: '18:00' },
    isHourly: true,
    events: [],
    edited,
  }
  const inputs = shallowReactive({ schedule, ...prefill })
  return { ...useDeskChoice(inputs), setNow: (text: string) => (inputs.schedule = { ...schedule, now: at(text) }) }
}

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

test('switches to the new day after midnight when only same-day booking is allowed', async () => {
  const { plan, setNow } = openForm({ daysAhead: 0 })
  setNow('15 07:00')
  await nextTick()
  expect(plan.value.intervals).toEqual([range('15 09:00', '15 10:00')])
})
