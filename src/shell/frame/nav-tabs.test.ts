import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import type { CurrentFeatures } from '../../base/records/features'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import type { Router } from '../routing/router'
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
