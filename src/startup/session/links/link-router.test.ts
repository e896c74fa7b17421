/*
 * Opens one Intune link twice through a fake phone, first with a user signed in and then without,
 * to show that the sign-in state is read when each link arrives.
 */
import { expect, test, vi } from 'vitest'
import type { Router } from '../../../shell/routing/router'
import { createFakePhone } from '../../phone/fake-phone'
import type { AppService } from '../app-service'
import { listenForLinks } from './link-router'

test('ignores an Intune sign-in link while a user is signed in', async () => {
  const phone = createFakePhone()
  const appService = { isSignedIn: true, closeInAppBrowser: vi.fn(), setAuthenticateURL: vi.fn() }
  listenForLinks(phone, appService as unknown as AppService, {} as Router)
  // The link handler is registered only once the phone is ready.
  await phone.ready
  const open = async () => {
    phone.openLink('auralo://x/intune?email=a@b.c?clientid=1?secretKey=2?tenantid=3')
    // Lets the asynchronous sign-in finish before the calls are read.
    await new Promise(resolve => setTimeout(resolve))
    return appService.setAuthenticateURL.mock.calls
  }
  expect(await open()).toEqual([])
  appService.isSignedIn = false
  expect(await open()).toMatchObject([[{ code: '2', email: 'a@b.c', isIntuneFlow: true }]])
})
