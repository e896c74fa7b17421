/*
 * Mounts the select field with flat and grouped options, and checks what it lists, displays and
 * emits.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { ref } from 'vue'
import CoreSelect from './core-select.vue'

/**
 * The ungrouped option stands first here but is expected last in the list. Its value 0 is falsy,
 * so it also catches code that confuses 0 with no value.
 */
const options = [
  { name: 'Lobby', val: 0 },
  {
    name: 'Harbour House',
    options: [
      { name: 'Floor 1', val: 1 },
      { name: 'Floor 2', val: 2 },
    ],
  },
]
const open = (modelValue?: number) =>
  mount(CoreSelect<number>, { props: { label: 'Floor', placeholder: 'Select', modelValue, options } })

test('lists groups first, and emits the selected value with its original type', async () => {
  const field = open(2)
  const texts = field.findAll('option').map(option => option.text())
  expect(texts).toEqual(['Select', 'Floor 1', 'Floor 2', 'Lobby'])
  const select = field.get('select')
  expect(select.element.selectedOptions[0]!.text).toBe('Floor 2')
  // The DOM holds option values as strings; the emitted value must be the number 0 again.
  await select.setValue(0)
  expect(field.emitted('update:modelValue')).toEqual([[0]])
})

test.each([undefined, 7])('shows the placeholder for %s, which matches no option', value => {
  expect(open(value).get('select').element.selectedOptions[0]!.text.trim()).toBe('Select')
})

test('displays the chosen option when the choice shortens the list', async () => {
  const chosen = ref(10)
  const field = mount({
    components: { CoreSelect },
    // Option 10 exists only while it is chosen. Choosing 30 removes it, which moves 30 from index
    // 2 to index 1. A select that kept the old index would then display 45.
    setup: () => ({ chosen, toOptions: () => [10, 15, 30, 45].filter(val => val !== 10 || chosen.value === 10) }),
    template: `<CoreSelect v-model="chosen" label="Start" :options="toOptions().map(val => ({ name: String(val), val }))" />`,
  })
  await field.get('select').setValue(30)
  expect(field.get('select').element.selectedOptions[0]!.text).toBe('30')
})
