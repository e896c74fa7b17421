/*
 * Runs the two startup steps in order, the stored choice first and the managed URL second, and
 * checks that the address in use and the persisted one agree.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { http } from '../base/http'
import { safeLocalStorage } from '../base/storage'
import { browserPhone } from './phone/browser-phone'
import { createFakePhone } from './phone/fake-phone'
import { chooseServer, applyManagedServer } from './server-address'

const phone = createFakePhone({ results: { alert: { value: true } } })
beforeEach(() => {
  setActivePinia(createPinia())
  safeLocalStorage.set('serverURL', 'https://stored.test')
  // The fake phone is shared by all rows, so its recorded calls are emptied in place; otherwise
  // alerts from earlier rows would add to the count.
  phone.calls.splice(0)
})

// The number 42 is not a string, so it is skipped before parsing and raises no alert, unlike the
// `ftp:` string.
test.each([
  [undefined, 'https://stored.test', 0],
  ['https://Managed.test/ ', 'https://managed.test', 0],
  ['http://managed.test:8000', 'http://managed.test:8000', 0],
  ['https://managed.test/auralo/ ', 'https://managed.test/auralo', 0],
  ['https:// managed.test', 'https://stored.test', 1],
  ['ftp://managed.test', 'https://stored.test', 1],
  [42, 'https://stored.test', 0],
])('with the managed server URL %o, the app uses %s', (configured, server, alerts) => {
  chooseServer(phone)
  applyManagedServer(configured, phone)
  expect(http.server).toBe(server)
  expect(safeLocalStorage.get('serverURL')).toBe(server)
  expect(phone.calls).toHaveLength(alerts)
})

test('the web build uses its own origin and ignores the stored server', () => {
  chooseServer(browserPhone)
  expect(http.server).toBe('')
})
