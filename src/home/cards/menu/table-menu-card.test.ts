/*
 * Tests the menu card mounted on its own and opened as a dialog. Both tests start from a new store
 * and a fixed time, and recognize the displayed menu by the name of its dish.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { HomeCard } from '../../../base/records/cards'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useTime } from '../../../data/time-store'
import { openDialog } from '../../../kit/modals/open-dialog'
import { mountDialogs } from '../../../kit/modals/test-dialogs'
import { dialogs } from '../../dialogs'
import TableMenuCard from './table-menu-card.vue'

/**
 * Each dish names its restaurant and date, so its text alone shows which menu was chosen.
 */
const restaurants = ['Canteen', 'Roof'].map(name => ({
  name,
  menus: ['2026-12-21', '2026-12-22'].map(date => ({ date, dishes: [{ name: `${name} dish of ${date}` }] })),
}))
const card = { id: 'menu', name: 'Menu', order: 1, kind: 'MENU', content: { restaurants } } as HomeCard

beforeEach(() => {
  setActivePinia(createPinia())
  // At this time it is 1:00 on December 22 in Kiritimati, 14 hours ahead of UTC. The building's
  // day therefore differs from the UTC day.
  useTime().now = Date.parse('2026-12-21T11:00:00Z')
})

test("shows the building's day if its time zone arrives after the card", async () => {
  const menu = mount(TableMenuCard, { props: { card } })
  // Set only after mounting, so the card has to choose its date again.
  useCurrentBuilding().replace({ tz: 'Pacific/Kiritimati' })
  await nextTick()
  expect(menu.text()).toContain('Canteen dish of 2026-12-22')
})

test('opens as a dialog on the given restaurant and date, and closes with "Return to home"', async () => {
  const { layer } = mountDialogs(dialogs)
  const initial = { initialRestaurantName: 'Roof', initialDateText: '2026-12-22' }
  // Not awaited yet, because the promise settles only when the dialog closes, which the click
  // below brings about.
  const closed = openDialog('table-menu-card', { card, isExpanded: true, ...initial })
  // The content does not appear at once, so the text is checked repeatedly for up to 10 seconds.
  await vi.waitFor(() => expect(layer.text()).toContain('Roof dish of 2026-12-22'), { timeout: 10_000 })
  await layer.get('[aria-label="Return to home"]').trigger('click')
  expect(await closed).toBe(false)
})
