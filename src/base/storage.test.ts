/*
 * Checks that values written through `safeLocalStorage` read back correctly from localStorage and
 * from cookies. The storage module picks its place on first use and keeps it, so the tests set up
 * the `setItem` mock first and then import a fresh copy.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => {
  vi.restoreAllMocks()
  localStorage.clear()
})

const close = () => {
  throw new DOMException('closed', 'SecurityError')
}

test.each(['local storage', 'cookies'])('%s returns the stored values', async place => {
  // Only the module's probe write fails. That single failure settles the choice of cookies for the
  // whole loop.
  if (place === 'cookies') vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(close)
  const { safeLocalStorage } = await import('./storage')
  const cases: [stored: string | number | boolean | object | null, read: unknown][] = [
    [5, '5'],
    ['1.50', '1.50'],
    [true, true],
    [null, null],
    ['', ''],
    ['a=b; c="ü"', 'a=b; c="ü"'],
    [
      { toString: 1, valueOf: [2] },
      { toString: 1, valueOf: [2] },
    ],
    [
      ['x', 1],
      ['x', 1],
    ],
  ]
  for (const [stored, read] of cases) {
    safeLocalStorage.set('a key', stored)
    expect(safeLocalStorage.get('a key')).toEqual(read)
  }
  // The probe key is removed again and each round overwrites the same key, so localStorage holds
  // one entry.
  expect(localStorage.length).toBe(place === 'cookies' ? 0 : 1)
  safeLocalStorage.remove('a key')
  expect(safeLocalStorage.get('a key')).toBeNull()
})

test('falls back to cookies when storage is blocked, and does not throw when storage is full', async () => {
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(close)
  const closed = (await import('./storage')).safeLocalStorage
  closed.set('serverURL', 'https://one')
  expect(closed.get('serverURL')).toBe('https://one')
  closed.remove('serverURL')

  setItem.mockRestore()
  vi.resetModules()
  const full = (await import('./storage')).safeLocalStorage
  full.set('serverURL', 'https://two')
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  // The place was chosen before storage filled up, so this write is dropped and the old value
  // stays.
  full.set('serverURL', 'https://three')
  expect(full.get('serverURL')).toBe('https://two')
})
