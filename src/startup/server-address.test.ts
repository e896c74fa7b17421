import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { http } from '../base/http'
import { safeLocalStorage } from '../base/storage'
import { browserPhone } from './phone/browser-phone'
import { createFakePhone } from './phone/fake-phone'
import { chooseServer, imposeServer } from './server-address'

const phone = createFakePhone({ answers: { alert: { value: true } } })
beforeEach(() => {
  setActivePinia(createPinia())
  safeLocalStorage.set('serverURL', 'https://stored.test')
  phone.calls.splice(0)
})

test.each([
  [undefined, 'https://stored.test', 0],
  ['https://Managed.test/ ', 'https://managed.test', 0],
  ['http://managed.test:8000', 'http://managed.test:8000', 0],
  ['https:// managed.test', 'https://stored.test', 1],
  ['ftp://managed.test', 'https://stored.test', 1],
  [42, 'https://stored.test', 0],
])('a device manager who says %o leaves the app at %s', (configured, server, alerts) => {
  chooseServer(phone)
  imposeServer(configured, phone)
  expect(http.server).toBe(server)
  expect(safeLocalStorage.get('serverURL')).toBe(server)
  expect(phone.calls).toHaveLength(alerts)
})

test('the web page talks to its own server, whatever is stored', () => {
  chooseServer(browserPhone)
  expect(http.server).toBe('')
})
