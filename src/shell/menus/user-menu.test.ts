/*
 * Tests the mounted user menu: its entries for various features and building settings, its toast
 * events, and what logging out clears. Each test fills fresh stores, then `openMenu` mounts the
 * menu with a fake router and clicks the toggle, returning the open dialog. The phone is installed
 * before mounting, and the logout test replaces it with one whose cache calls can be counted.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { on as listen } from '../../base/events'
import { installPhone, type Phone } from '../../base/phone'
import type { CurrentFeatures } from '../../base/records/features'
import type { BuildingRecord } from '../../base/records/places'
import type { WhoamiReply } from '../../base/records/session'
import { servicesKey } from '../../base/services'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useUserInfo } from '../../data/user/user-info-store'
import UserMenu from './user-menu.vue'

// Menus are attached to the document body, so without unmounting, one test's menu would still be
// there in the next.
enableAutoUnmount(afterEach)
beforeEach(() => {
  setActivePinia(createPinia())
  installPhone({ isMobileApp: false } as Phone)
})

/**
 * Shared by all tests and not reset, so the check for a single call holds only while one test logs
 * out.
 */
const logOut = vi.fn()
async function openMenu(isSpecialAgent = false) {
  const router = {
    current: { name: 'app.home' },
    // With every screen open, a missing entry is due to the features, the building or
    // `isSpecialAgent`, not to the router.
    isOpen: () => true,
    includes: () => false,
    href: () => '#',
    titleOf: (screen: string) => screen.replace('app.more.', ''),
  }
  const provide = { [servicesKey as symbol]: { router, AppService: { logOut } } }
  const menu = mount(UserMenu, { props: { isSpecialAgent }, global: { provide }, attachTo: document.body })
  await menu.get('[name=toggleUserMenu]').trigger('click')
  return menu.get('[role=dialog]')
}

const on = { building: true, portfolio: true }
const password = 'Change Password'
// The columns are a description, the features, the building's fields, the expected entries in
// order, and whether the browser belongs to a service desk.
test.each<[string, CurrentFeatures, Partial<BuildingRecord>, string[], boolean?]>([
  ['the default features', {}, {}, ['about', 'share', password, 'Contact Support', 'Log Out']],
  [
    'coworkers and the tutorial on, invitations off',
    { coworkers: on, disableInviteCoworkers: on },
    { tutorialEnabled: true },
    ['about', 'preferences', password, 'Contact Support', 'Show Tutorial', 'Log Out'],
  ],
  ['a service desk browser', {}, {}, ['about', password, 'Contact Support', 'Log Out'], true],
  ['a custom menu', { customUserMenu: on, coworkers: on }, {}, ['about', 'rate', password, 'Log Out']],
  [
    'a custom menu with a support link',
    { customUserMenu: on },
    { customSupportLink: 'https://help.test/' },
    ['about', 'rate', password, 'Contact Support https://help.test/', 'Log Out'],
  ],
  [
    'a javascript: support link',
    {},
    { customSupportLink: 'javascript:alert(1)' },
    ['about', 'share', password, 'Contact Support', 'Log Out'],
  ],
])('lists the expected entries for %s', async (_, features, building, entries, isSpecialAgent) => {
  // The empty first name makes the greeting fall back to the full name.
  useUserInfo().replace({ name: 'Ada Moss', first_name: '', has_usable_password: true } as WhoamiReply)
  useCurrentFeatures().replace(features)
  useCurrentBuilding().replace(building)
  const menu = await openMenu(isSpecialAgent)
  expect(menu.get('h2').text()).toBe('Hello, Ada Moss!')
  const shown = menu.findAll('a, button').map(entry => {
    // The address is added only for links that open a new tab. The "javascript:" case thus expects
    // the bare "Contact Support", as without a custom link.
    const address = entry.attributes('target') === '_blank' ? ` ${entry.attributes('href')}` : ''
    return entry.text() + address
  })
  expect(shown).toEqual(entries)
})

test('pauses toasts while the menu is open', async () => {
  const received: string[] = []
  const subscriptions = [
    listen('toast-service.pause', () => received.push('pause')),
    listen('toast-service.resume', () => received.push('resume')),
  ]
  const menu = await openMenu()
  await menu.trigger('keydown', { key: 'Escape' })
  subscriptions.forEach(unsubscribe => unsubscribe())
  expect(received).toEqual(['pause', 'resume'])
})

test('clears the stored neighborhood keys and the response cache on logout', async () => {
  const clearCache = vi.fn().mockResolvedValue(undefined)
  installPhone({ ready: Promise.resolve(), clearCache } as unknown as Phone)
  // The first two keys start with the prefix, one being the prefix itself, and must go. The third
  // merely contains it and must stay.
  for (const key of ['neighborhood-', 'neighborhood-n1', 'my neighborhood-']) localStorage.setItem(key, '1')
  const menu = await openMenu()
  // Relies on "Log Out" being the last button of the menu.
  await menu.findAll('button').at(-1)!.trigger('click')
  expect(Object.keys(localStorage)).toEqual(['my neighborhood-'])
  expect(clearCache).toHaveBeenCalledOnce()
  expect(logOut).toHaveBeenCalledOnce()
})
