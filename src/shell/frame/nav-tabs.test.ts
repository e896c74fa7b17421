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

const everywhere = { building: true, location: true }
const features: CurrentFeatures = { rooms: everywhere, desks: everywhere, temperature: { building: true } }

/** Everything is built; what a user may open is the router's business. */
const at = (name: string, params = {}, closed: string[] = []) =>
  ({
    current: { name, params },
    includes: (screen: string) => `${name}.`.startsWith(`${screen}.`),
    isBuilt: () => true,
    isOpen: (screen: string) => !closed.includes(screen),
    titleOf: (screen: string) => screen,
    href: () => '#',
  }) as unknown as Router
const summary = (router: Router) =>
  describeTabs(router).map(({ panel, isActive, isDisabled }) =>
    [panel.replace('Panel', ''), isActive && 'on', isDisabled && 'off'].filter(Boolean).join(' '),
  )

test.each([
  ['app.home', {}, ['home on', 'location', 'rooms', 'desks', 'temperature off']],
  ['app.location.directions', {}, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.location', { q: true, filter: 'rooms' }, ['home', 'location', 'rooms on', 'desks', 'temperature off']],
  ['app.location', { q: false, filter: 'rooms' }, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.location', { q: true, filter: 'floors' }, ['home', 'location on', 'rooms', 'desks', 'temperature off']],
  ['app.desks.book', { q: true, filter: 'rooms' }, ['home', 'location', 'rooms', 'desks on', 'temperature off']],
])('on %s with %j one tab is lit, and what this place lacks is off', (screen, params, tabs) => {
  useCurrentFeatures().replace(features)
  expect(summary(at(screen, params, ['app.temperature']))).toEqual(tabs)
})

test('work requests have a tab only where no card takes them', () => {
  useCurrentFeatures().replace({ workRequest: everywhere })
  const cards = useCards()
  const hasTab = () => summary(at('app.home')).includes('workRequest')
  expect(hasTab(), 'not known yet').toBe(false)
  cards.hasFetchedSDKCardsIds = true
  expect(hasTab()).toBe(true)
  cards.fetchedSdkCardIds = [{ id: 'c1', template_kind: 'WORK_ORDER' }]
  expect(hasTab()).toBe(false)
})

test('the Tab key always stops at one tab, also when some have gone', async () => {
  useCurrentFeatures().replace(features)
  const nav = mount(MainNav, { global: { provide: { [servicesKey as symbol]: { router: at('app.home') } } } })
  const stop = () => nav.findAll('[role=tab][tabindex="0"]').map(tab => tab.attributes('aria-controls'))
  for (let press = 0; press < 9; press++) await nav.get('[role=tablist]').trigger('keydown', { key: 'ArrowDown' })
  expect(stop()).toEqual(['temperaturePanel'])
  useCurrentFeatures().replace({})
  await nextTick()
  expect(stop()).toEqual(['locationPanel'])
})
