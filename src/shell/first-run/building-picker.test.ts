/*
 * Mounts the building picker with a canned search reply and walks through its country, city and
 * building steps. `openWith` waits for the search to settle and returns small readers for the
 * title, alert and buttons, plus `press`, which selects a button by position. The tests cover
 * skipped steps, going back, and failures of the search and of the final choice.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import type { WhoamiReply } from '../../base/records/session'
import { servicesKey } from '../../base/services'
import { useUserInfo } from '../../data/user/user-info-store'
import BuildingPicker from './building-picker.vue'

const search = 'GET /v1/search/buildings?combineResults=true&searchGroup=Building'

async function openWith(reply: unknown) {
  fakeServer({ [search]: reply })
  const pinia = createPinia()
  setActivePinia(pinia)
  useUserInfo().replace({ on_prem_search: true } as WhoamiReply)
  // Resolving to false stands for a chosen building whose settings could not be loaded.
  const changeBuilding = () => Promise.resolve(false)
  const provide = { [servicesKey as symbol]: { router: {}, CurrentLocationService: { changeBuilding } } }
  const picker = mount(BuildingPicker, { global: { plugins: [pinia], provide } })
  await flushPromises()
  return {
    // These functions query the picker on each call, so they reflect the step shown at that
    // moment.
    title: () => picker.find('.picker__step').text(),
    alert: () => picker.find('[role=alert]').text(),
    buttons: () => picker.findAll('button').map(button => button.text()),
    press: (index: number) => picker.findAll('button')[index]!.trigger('click'),
  }
}

/**
 * Country and city stay undefined when left out, which is how the tests describe buildings without
 * a place.
 */
const building = (name: string, country?: string, city?: string) => ({
  hitType: 'building',
  id: name,
  name,
  country,
  city,
})

test('skips the country and city steps when each has only one option', async () => {
  const { title, buttons } = await openWith({
    results: [building('House 10', 'Norway', 'Oslo'), building('House 9', 'Norway', 'Oslo')],
  })
  expect(title()).toBe('Get started by selecting your building')
  // House 9 comes first although the reply lists it last and plain text order would put "10"
  // before "9", so numbers in names sort by value.
  expect(buttons()).toEqual(['House 9', 'House 10'])
})

test('starts at the city step for a single country, and groups buildings without a city under "Other Cities"', async () => {
  const { title, buttons, press } = await openWith({
    results: [building('a', 'Norway', 'Oslo'), building('b', 'Norway'), building('c', 'Norway')],
  })
  expect(title()).toBe('Please select a city in Norway')
  expect(buttons()).toEqual(['Back to previous step', 'Oslo', 'Other Cities'])
  // Going back reaches the country step even though it was skipped on opening, and its single
  // option is then offered.
  await press(0)
  expect(buttons()).toEqual(['Norway'])
  await press(0)
  // Position 2 is "Other Cities", after the back button and Oslo.
  await press(2)
  expect(buttons()).toEqual(['Back to previous step', 'b', 'c'])
})

test('does not blame the connection if only the settings of the chosen building fail to load', async () => {
  // Neither building has a country or city, so the first button is already a building.
  const { alert, press } = await openWith({ results: [building('a'), building('b')] })
  await press(0)
  await flushPromises()
  expect(alert()).toBe('Please try again.')
})

test('emits AppLoadError when the building search fails', async () => {
  const failed = vi.fn()
  // Subscribed before mounting, because the search runs while the picker opens and its failure
  // would otherwise go unnoticed.
  on('AppLoadError', failed)
  await openWith(503)
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ 'Error Code': 503 }))
})
