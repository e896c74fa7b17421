/*
 * Checks temperature formatting, tolerant parsing of console access, and the immediate store
 * update in `setProperties`. The tests use the real user store and replace only `fetch`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { WhoamiReply } from '../../base/records/session'
import { formatTemp, replaceUserInfo, setProperties } from './user-info'
import { useUserInfo } from './user-info-store'

// A fresh Pinia per test keeps the unit and properties set by one test out of the next.
beforeEach(() => setActivePinia(createPinia()))

// 27.5 °F is exactly -2.5 °C, and `Math.round` rounds halves upwards, hence -2 and not -3.
test.each([
  ['C', 72, '22°'],
  ['C', 27.5, '-2°'],
  ['F', 71.5, '72°'],
  ['F', undefined, ''],
  ['C', '68', '20°'],
  ['F', '', ''],
] as const)('with unit °%s, formats %s °F as "%s"', (unit, fahrenheit, text) => {
  useUserInfo().updateTemperatureUnit(unit)
  expect(formatTemp(fahrenheit)).toBe(text)
})

test('console access that is not a list counts as none', () => {
  replaceUserInfo({ has_console_access: false } as unknown as WhoamiReply)
  expect(useUserInfo().hasConsoleAccess).toEqual([])
})

test('setProperties updates the store immediately and posts only the changed properties', async () => {
  const fetch = vi.fn().mockResolvedValue(new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  replaceUserInfo({ properties: { a: false, b: true } } as unknown as WhoamiReply)
  const saved = setProperties({ a: true })
  // Asserted before `saved` is awaited, so it fails if the store update ever moves behind the
  // request.
  expect(useUserInfo().properties).toEqual({ a: true, b: true })
  await saved
  expect(fetch).toHaveBeenCalledExactlyOnceWith('/user_properties/', expect.objectContaining({ body: '{"a":true}' }))
})
