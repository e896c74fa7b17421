/*
 * Shoots the states around starting and losing the app: login, splash, expired session and lost
 * connection.
 */
import { waitUntilLoaded, type Shot } from '../shot'

export const shots: Shot[] = [
  { name: 'login', show: (page, { url }) => page.goto(url) },
  {
    name: 'phone-app-splash',
    on: ['phone'],
    show: async (page, { url }) => {
      await page.goto(url.replace('localhost', 'phone.birch.localhost'))
      await page.waitForTimeout(1900)
    },
  },
  {
    name: 'session-over',
    user: 'ada',
    show: async (page, { url, control }) => {
      // Installed before the page loads, so the page's timers run on this clock and can be moved
      // forward later.
      await page.clock.install()
      await page.goto(url)
      await waitUntilLoaded(page)
      control.expireSession('ada')
      // Fires the timers due in the next 61 seconds without waiting that long.
      await page.clock.runFor(61000)
      await page.getByRole('dialog').waitFor()
    },
  },
  {
    name: 'connectivity-error',
    user: 'ada',
    show: async (page, { url }) => {
      await page.goto(url)
      await waitUntilLoaded(page)
      await page.context().setOffline(true)
      await page.getByText('Connectivity Error').waitFor()
    },
  },
]
