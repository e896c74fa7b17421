/*
 * Checks which addresses `outsideAddress` rejects, and that `openOutside` passes accepted ones to
 * the system browser unchanged. The cases share one mock, which is cleared after each because they
 * examine all of its calls.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { installPhone, type Phone } from '../../base/phone'
import { openOutside, outsideAddress } from './open-outside'

const openInSystemBrowser = vi.fn()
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
  expect(openInSystemBrowser).not.toHaveBeenCalled()
})

test.each([
  { isMobileApp: true, address: 'https://help.test/a?b=c' },
  { isMobileApp: true, address: 'tel:+1555' },
  { isMobileApp: false, address: 'https://help.test/a?b=c' },
])('$address opens unchanged in the system browser (phone: $isMobileApp)', ({ isMobileApp, address }) => {
  installPhone({ isMobileApp, openInSystemBrowser } as unknown as Phone)
  openOutside(address)
  expect(openInSystemBrowser.mock.calls).toEqual([[address]])
})
