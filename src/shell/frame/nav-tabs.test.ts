/*
 * Tests `describeTabs` with a fake router and the real stores, then the keyboard behaviour of the
 * mounted `MainNav`. The features in the store decide which tabs exist, while the fake router
 * decides which one is active and which are disabled. `summary` condenses each tab to a short
 * string such as "rooms on", so one list checks order, visibility and state together.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import type { CurrentFeatures } from '../../base/records/features'
import { servicesKey } from '../../base/services'
import { useCards } from '../../data/cards/cards-store'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import type { Router } from '../routing/router'
import MainNav from './main-nav.vue'
import { describeTabs } from './nav-tabs'

beforeEach(() => setActivePinia(createPinia()))

/**
 * Work requests and lighting are left out, so their tabs are hidden. Temperature has building
 * access only, which is enough to show its tab.
 */
const everywhere = { building: true, location: true }
const features: CurrentFeatures = { rooms: everywhere, desks: everywhere, temperature: { building: true } }

/** A fake router on the given screen. Every screen is built, and the user may open all but those in `closed`. */
const routerAt = (name: string, params = {}, closed: string[] = []) =>
  ({
    current: { name, params },
    // The added dots make only whole segments match: "app.location" includes
    // "app.location.directions", but would not include "app.locations".
    includes: (screen: string) => `${name}.`.startsWith(`${screen}.`),
    isOpen: (screen: string) => !closed.includes(screen),
    titleOf: (screen: string) => screen,
    href: () => '#',
  }) as unknown as Router
const summary = (router: Router) =>
  describeTabs(router).map(({ panel, isActive, isDisabled }) =>
    [panel.replace('Panel', ''), isActive && 'on', isDisabled && 'off'].filter(Boolean).join(' '),
  )

// An open list overrides the screen only on the location screen, with `q` exactly true and a
// filter that belongs to a tab. So "floors" leaves the location tab active, and the filter is
// ignored on "app.desks.book".
test.each([
  ['app.home', {}, ['home on', 'location', 'rooms', 'desks', 'temperature off']],
  ['app.location.directions', {}, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.location', { q: true, filter: 'rooms' }, ['home', 'location', 'rooms on', 'desks', 'temperature off']],
  ['app.location', { q: false, filter: 'rooms' }, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.location', { q: true, filter: 'floors' }, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.desks.book', { q: true, filter: 'rooms' }, ['home', 'location', 'rooms', 'desks on', 'temperature off']],
])('on %s with %j, marks one tab active and disables the tabs unavailable at this location', (screen, params, tabs) => {
  useCurrentFeatures().replace(features)
  expect(summary(routerAt(screen, params, ['app.temperature']))).toEqual(tabs)
})

test('shows the work request tab only when the home page has no work order card', () => {
  useCurrentFeatures().replace({ workRequest: everywhere })
  const cards = useCards()
  const hasTab = () => summary(routerAt('app.home')).includes('workRequest')
  expect(hasTab(), 'before the cards are fetched').toBe(false)
  cards.hasFetchedSDKCardsIds = true
  expect(hasTab()).toBe(true)
  cards.fetchedSdkCardIds = [{ id: 'c1', template_kind: 'WORK_ORDER' }]
  expect(hasTab()).toBe(false)
})

test('keeps exactly one tab focusable, also after tabs are removed', async () => {
  useCurrentFeatures().replace(features)
  const nav = mount(MainNav, { global: { provide: { [servicesKey as symbol]: { router: routerAt('app.home') } } } })
  const stop = () => nav.findAll('[role=tab][tabindex="0"]').map(tab => tab.attributes('aria-controls'))
  // Nine presses from the first of five tabs must end on the fifth, temperature.
  for (let press = 0; press < 9; press++) await nav.get('[role=tablist]').trigger('keydown', { key: 'ArrowDown' })
  expect(stop()).toEqual(['temperaturePanel'])
  // This leaves only home and location. The focusable tab was removed, so the last remaining one
  // has to take over, or the list could not be reached by Tab.
  useCurrentFeatures().replace({})
  await nextTick()
  expect(stop()).toEqual(['locationPanel'])
})
