/*
 * Shoots pages under `/app/more`, the start page of `cleo`, the user menu and the phone app's QR
 * scanner.
 */
import { pageShot, type Shot } from '../shot'

export const shots: Shot[] = [
  pageShot('notifications', '/app/more/notifications'),
  pageShot('preferences', '/app/more/preferences'),
  pageShot('about', '/app/more/about'),
  pageShot('invite', '/app/more/share'),
  pageShot('rate', '/app/more/rate'),
  pageShot('first-building', '/', 'cleo'),
  {
    name: 'user-menu',
    user: 'ada',
    async show(page, { url }) {
      await page.goto(`${url}/app/more/about`)
      await page.locator('[name=toggleUserMenu]').click()
    },
  },
  {
    name: 'phone-app-qr-scanner',
    on: ['phone'],
    async show(page, { url, control }) {
      // The phone app is opened from one host and its server has another, so the session cookies
      // are set for the server's.
      const server = url.replace('localhost', 'srv.birch.localhost')
      const cookies = Object.entries(control.session('ada')).map(([name, value]) => ({ name, value, url: server }))
      await page.context().addCookies(cookies)
      await page.addInitScript(() => {
        // The script runs in every frame before the page's own scripts; frames inside the page
        // keep their storage untouched.
        if (self !== top) return
        for (const key of ['preConnectModal', 'notificationPermissionModal']) localStorage.setItem(key, 'true')
      })
      await page.goto(`${url.replace('localhost', 'phone.birch.localhost')}/#/app/qrscanner`)
      await page.locator('.qr-scanner').waitFor()
    },
  },
]
