import { afterEach, expect, test, vi } from 'vitest'
import { installPhone, type Phone } from '../../base/phone'
import { installInAppBrowser, openOutside, outsideAddress } from './open-outside'

const openInSystemBrowser = vi.fn()
const inAppBrowser = vi.fn()
installInAppBrowser(inAppBrowser)
afterEach(() => vi.clearAllMocks())

test.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'java\nscript:alert(1)',
  'data:text/html,<script>alert(1)</script>',
  'blob:https://birch.test/1',
  'file:///etc/passwd',
  'about:blank',
  'vbscript:x',
  'https://',
])('does not open the unsafe or invalid address %j', address => {
  installPhone({ isMobileApp: true, openInSystemBrowser } as unknown as Phone)
  expect(outsideAddress(address)).toBeUndefined()
  openOutside(address)
  expect([openInSystemBrowser, inAppBrowser].flatMap(({ mock }) => mock.calls)).toEqual([])
})

test.each([
  { isMobileApp: true, address: 'https://help.test/a?b=c', app: true },
  { isMobileApp: true, address: 'tel:+1555', app: false },
  { isMobileApp: false, address: 'https://help.test/a?b=c', app: false },
])('$address opens in the right place (phone: $isMobileApp)', ({ isMobileApp, address, app }) => {
  installPhone({ isMobileApp, openInSystemBrowser } as unknown as Phone)
  openOutside(address)
  expect((app ? inAppBrowser : openInSystemBrowser).mock.calls).toEqual([[address]])
})
