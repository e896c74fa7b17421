/*
 * Mounts the time select with minutes since midnight and checks its options and selected label.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import TimeSelect from './time-select.vue'

test.each([
  [0, '12:00am'],
  [9 * 60, '9:00am'],
  [9 * 60 + 10, '9:10am'],
  [undefined, ''],
])('offers the 96 quarter hours and shows %s minutes as "%s"', (modelValue, label) => {
  const field = mount(TimeSelect, { props: { name: 'start', label: 'Start', modelValue } })
  // 24 × 4 = 96, also for 9:10am, which is no quarter hour.
  expect(field.findAll('option:not([disabled])')).toHaveLength(96)
  expect(field.get('select').element.selectedOptions[0]!.text.trim()).toBe(label)
})
