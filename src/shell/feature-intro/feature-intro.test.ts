/*
 * Checks which map intros appear for different users and what is remembered afterwards. Each case
 * seeds the seen properties, runs `introduceFeatures`, signals a ready map and records the hints
 * through event subscriptions.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { emit, on } from '../../base/events'
import type { LocationInfo } from '../../data/status/location-info'
import { useUserInfo } from '../../data/user/user-info-store'
import { introduceFeatures } from './feature-intro'

const MENU = 'saw_map_menu_intro'
const REFRESH = 'saw_map_refresh_intro_jan_2018'

test.each([
  ['a new user', [], '2024-05-02', true, ['menu'], [MENU, REFRESH]],
  ['a user who knows the old maps', [MENU], '2018-05-02', true, ['toast'], [MENU, REFRESH]],
  ['a user who knows the old maps but has no zone', [MENU], '2018-05-02', false, [], [MENU, REFRESH]],
  ['a user who has seen every intro', [MENU, REFRESH], '2018-05-02', true, [], [MENU, REFRESH]],
])('shows and persists the pending intros for %s', async (_who, seen, firstSignIn, zoneIsValid, shown, persisted) => {
  setActivePinia(createPinia())
  fakeServer({ 'POST /user_properties/': {} })
  // Turns the list of names into flags, for example [MENU] into { saw_map_menu_intro: true }.
  useUserInfo().updateProperty(Object.fromEntries(seen.map(name => [name, true])))
  const hints: string[] = []
  const subscriptions = [
    on('togglePopover', () => hints.push('menu')),
    on('toast.showToast', () => hints.push('toast')),
  ]
  await introduceFeatures(firstSignIn, Promise.resolve({ zoneIsValid } as LocationInfo))
  emit('auraloMapCanvas.mapReady')
  // The second signal proves that an intro is shown for one map only and does not repeat.
  emit('auraloMapCanvas.mapReady')
  expect(hints).toEqual(shown)
  // The refresh intro is recorded even in the cases where no toast was shown.
  expect(Object.keys(useUserInfo().properties).sort()).toEqual(persisted)
  // Without this, listeners of earlier cases would keep reacting to later ones.
  subscriptions.forEach(unsubscribe => unsubscribe())
})
