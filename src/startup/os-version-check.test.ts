/*
 * Checks the version comparison on its own, then the whole check with a fake phone and a building
 * that arrives in stages.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { safeLocalStorage } from '../base/storage'
import { useCurrentBuilding } from '../data/place/current-building-store'
import { checkOsVersion, isAtLeast } from './os-version-check'
import { createFakePhone } from './phone/fake-phone'

test.each([
  ['14', '14', true],
  ['14', '14.0', true],
  ['14.0.1', '14', true],
  ['14.10', '14.9', true],
  ['14.1.9', '14.2', false],
  ['14', '14.2', false],
  ['9', '10', false],
])('version %s meets the minimum %s: %s', (version, minimum, passes) => {
  expect(isAtLeast(version, minimum)).toBe(passes)
})

test.each(['14', 14])(
  'waits for the first portfolio, then applies its minimum OS version %j and cache setting',
  async ios => {
    setActivePinia(createPinia())
    // Not awaited yet: the check has to be pending while the building changes below.
    const check = checkOsVersion(createFakePhone({ device: { platform: 'iOS', version: '13.1' } }))
    const building = useCurrentBuilding()
    // A portfolio without an id must not end the wait.
    building.replace({ portfolio: {} })
    building.replace({ portfolio: { id: 'p-birch', minOSVersions: { ios, android: '9' } } })
    // 13.1 is older than 14. The minimum comes back as a string even when it was given as a
    // number.
    expect(await check).toBe('14')
    // The portfolio has no `allowCache`, which counts as false.
    expect(safeLocalStorage.get('cacheOption')).toBe(false)
  },
)
