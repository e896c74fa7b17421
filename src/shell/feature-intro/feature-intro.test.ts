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
  ['a newcomer', [], '2024-05-02', true, ['menu'], [MENU, REFRESH]],
  ['somebody who knows the old maps', [MENU], '2018-05-02', true, ['toast'], [MENU, REFRESH]],
  ['the same person nowhere', [MENU], '2018-05-02', false, [], [MENU, REFRESH]],
  ['somebody who has seen it all', [MENU, REFRESH], '2018-05-02', true, [], [MENU, REFRESH]],
])('%s', async (_who, seen, firstSignIn, zoneIsValid, shown, remembered) => {
  setActivePinia(createPinia())
  fakeServer({ 'POST /user_properties/': {} })
  useUserInfo().updateProperty(Object.fromEntries(seen.map(name => [name, true])))
  const hints: string[] = []
  const forget = [on('togglePopover', () => hints.push('menu')), on('toast.showToast', () => hints.push('toast'))]
  await introduceFeatures(firstSignIn, Promise.resolve({ zoneIsValid } as LocationInfo))
  emit('auraloMapCanvas.mapReady')
  emit('auraloMapCanvas.mapReady')
  expect(hints).toEqual(shown)
  expect(Object.keys(useUserInfo().properties).sort()).toEqual(remembered)
  forget.forEach(end => end())
})
