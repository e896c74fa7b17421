/*
 * Checks the date picker through its rendered calendar: which days can be chosen, what value
 * results, and how the month and the focus move. `open` mounts a picker for May 2026 by default
 * and feeds each emitted value back as a prop, as a parent with `v-model` would. Tests that depend
 * on the current time set the building and the clock in the stores before they open the picker.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useTime } from '../../data/time-store'
import CoreDatepicker from './core-datepicker.vue'
import type { SelectionType } from './selections'

const empty = { single: null, range: { start: null, end: null }, multi: {} }
/**
 * Pads the day, so that `may(7)` is "2026-05-07" and the strings compare in date order.
 */
const may = (day: number) => `2026-05-${String(day).padStart(2, '0')}`

beforeEach(() => setActivePinia(createPinia()))
// The pickers are attached to the body and not unmounted, so their elements are removed here.
afterEach(() => (document.body.innerHTML = ''))

function open(type: SelectionType, props: object = {}) {
  const picker = mount(CoreDatepicker<SelectionType>, {
    attachTo: document.body,
    props: {
      selectionType: type,
      modelValue: empty[type],
      initialDate: may(1),
      'onUpdate:modelValue': (modelValue: unknown) => picker.setProps({ modelValue } as object),
      ...props,
    },
  })
  const days = () => picker.findAll('td button')
  return {
    picker,
    title: () => picker.get('h3').text(),
    choose: (day: number) => days()[day - 1]!.trigger('click'),
    // Returns the numbers of the days that carry the state's class, relying on one button per day
    // in calendar order.
    with: (state: string) =>
      days().flatMap((day, i) => (day.classes().includes(`core-datepicker__date--${state}`) ? i + 1 : [])),
    // Whether the header's buttons for the previous and next month can be used, in that order.
    months: () => picker.findAll('header button').map(button => button.attributes('aria-disabled') !== 'true'),
  }
}

test.each<[SelectionType, number[], unknown]>([
  ['single', [7, 9], may(9)],
  ['range', [12, 15], { start: may(12), end: may(15) }],
  ['range', [12, 9], { start: may(9), end: may(12) }],
  ['range', [12, 12], { start: null, end: null }],
  ['range', [12, 15, 20], { start: may(20), end: null }],
  ['multi', [7, 5], { [may(7)]: true, [may(5)]: false }],
  ['multi', [7, 5, 7, 5], { [may(7)]: false, [may(5)]: true }],
])('%s: choosing %j gives %j', async (type, days, value) => {
  const { picker, choose } = open(type, { initialSelections: [may(3), may(5)] })
  // Each click is awaited, because the next choice builds on the value that the previous one
  // passed back. For the range 12, 15, 20, the third click finds an end already set and so starts
  // a new range.
  for (const day of days) await choose(day)
  expect(picker.props('modelValue')).toEqual(value)
})

test('clicking an initially selected day marks it as removed', async () => {
  const picker = open('multi', { initialSelections: [may(3), may(5)] })
  await picker.choose(5)
  // The 5th is toggled to false in the value, while the untouched 3rd keeps its initial state.
  expect([picker.with('selected'), picker.with('removed')]).toEqual([[3], [5]])
})

test('only allowed days can be chosen', async () => {
  useCurrentBuilding().replace({ tz: 'Europe/Berlin', deskReservationEnd: '18:00:00' })
  // This is 19:00 in Berlin, an hour after closing, so the 12th can no longer be chosen. With the
  // 13th disabled, the limits leave the 10th, 11th and 14th.
  useTime().now = Date.parse('2026-05-12T17:00:00Z')
  const picker = open('single', { dateRangeLimits: { start: may(10), end: may(14) }, disabledDates: [may(13)] })
  // Both limits lie in May, so there is no other month to go to.
  expect(picker.months()).toEqual([false, false])
  for (let day = 1; day <= 31; day++) await picker.choose(day)
  // The value stays the same, so this click adds a fourth `dateSelected` but no fourth update.
  await picker.choose(14)
  expect(picker.picker.emitted('update:modelValue')).toEqual([[may(10)], [may(11)], [may(14)]])
  // Clicking the selected day again also emits `dateSelected`, so that the parent can close the picker.
  expect(picker.picker.emitted('dateSelected')).toHaveLength(4)
})

test('inactive days cannot be chosen, and disabled days then count as inactive too', async () => {
  const picker = open('single', { inactiveDates: [may(7)], disabledDates: [may(9)] })
  await picker.choose(7)
  expect([picker.picker.emitted('dateSelected'), picker.with('inactive')]).toEqual([undefined, [7, 9]])
})

test('the calendar shows the month of its value', async () => {
  // The undefined `initialDate` overrides the default of `open`, so that the month can only come
  // from the value.
  const { picker, title } = open('single', { initialDate: undefined, modelValue: '2026-02-10' })
  expect(title()).toBe('February 2026')
  // Begins on a Sunday and has 28 days.
  expect(picker.findAll('tbody tr')).toHaveLength(4)
  await picker.setProps({ modelValue: '2026-04-01' })
  expect(title()).toBe('April 2026')
  // The 1st is in the first row, so the index of the first cell with a button is also its column.
  const column = picker.findAll('tbody td').findIndex(cell => cell.find('button').exists())
  expect(picker.findAll('th')[column]!.text(), 'the weekday header above the 1st').toContain('Wed')
})

test.each([
  [may(1), 'ArrowLeft', 'Thursday, April 30, 2026'],
  ['2026-01-28', 'ArrowDown', 'Wednesday, February 4, 2026'],
  ['2026-12-31', 'ArrowRight', 'Friday, January 1, 2027'],
  [may(14), 'Home', 'Friday, May 1, 2026'],
  [may(14), 'End', 'Sunday, May 31, 2026'],
  [may(14), 'PageDown', 'Monday, June 1, 2026'],
])('from %s, %s moves the focus to %s', async (initialDate, key, name) => {
  const { picker } = open('single', { initialDate })
  // Just one day is in the tab order, and the keys are handled from there.
  await picker.get('[tabindex="0"]').trigger('keydown', { key })
  await nextTick()
  expect(document.activeElement?.textContent).toContain(name)
  // After a change of month, too, exactly one day may be reachable by Tab.
  expect(picker.findAll('td [tabindex="0"]')).toHaveLength(1)
})

test("today stays open until the given closing time instead of the desks' closing time", () => {
  useCurrentBuilding().replace({ tz: 'UTC', deskReservationEnd: '18:00:00' })
  // 18:30 is past the desks' closing time of 18:00 but before the 19:00 given below.
  useTime().now = Date.parse(`${may(4)}T18:30:00Z`)
  expect(open('single').with('disabled')).toEqual([4])
  expect(open('single', { closingTime: '19:00:00' }).with('disabled')).toEqual([])
})
