/*
 * Checks what `openInApp` opens on each platform, using a fake phone that logs app launches and
 * browser openings in one list. Each row gives the platform, what is installed, the link and the
 * changes to the default `ways`, then the expected log.
 */
import { expect, test, vi } from 'vitest'
import { installPhone, type Phone } from '../../base/phone'
import { openInApp, type MissingApp } from './open-in-app'

const ways: MissingApp = {
  fallback: 'https://ride.test/',
  androidId: 'test.ride',
  androidStore: 'market://details?id=test.ride',
  iosStore: 'itms-apps://ride',
}

test.each<[where: string, has: readonly string[], address: string, change: MissingApp, opened: string[]]>([
  ['iOS', ['ride://now'], 'ride://now', {}, ['ride://now']],
  ['iOS', [], 'ride://now', {}, ['itms-apps://ride']],
  ['Android', ['test.ride'], 'ride://now', {}, ['test.ride https://ride.test/']],
  ['Android', ['test.ride'], 'ride://now', { fallback: 'ride-beta:now' }, ['test.ride ride-beta:now']],
  ['Android', [], 'ride://now', {}, ['market://details?id=test.ride']],
  ['Android', [], 'ride://now', { androidStore: 'intent://x' }, []],
  ['web', [], 'ride://now', {}, ['https://ride.test/']],
  ['web', [], 'ride://now', { fallback: 'ride-beta:now' }, []],
  ['web', [], 'ride://now', { fallback: '' }, []],
  ['iOS', ['javascript:alert(1)'], 'javascript:alert(1)', {}, []],
  ['Android', ['test.ride'], 'ride://now', { fallback: 'file:///etc/passwd' }, []],
])('on %s with %j, %s %j opens %j', async (where, has, address, change, opened) => {
  const calls: string[] = []
  const launchApp = vi.fn((url: string, packageName?: string) => {
    const isThere = has.includes(packageName ?? url)
    if (isThere) calls.push([packageName, url].filter(Boolean).join(' '))
    return Promise.resolve(isThere)
  })
  const openInSystemBrowser = (url: string) => void calls.push(url)
  const device = { platform: where }
  installPhone({ isMobileApp: where !== 'web', device, launchApp, openInSystemBrowser } as unknown as Phone)
  // The row's changes come last and replace the defaults, so `fallback: ''` really removes the
  // fallback, and nothing is opened.
  await openInApp(address, { ...ways, ...change })
  expect(calls).toEqual(opened)
})
