/*
 * Shoots the temperature page before and after a vote, and the lighting page.
 */
import { pageShot, type Shot } from '../shot'

export const shots: Shot[] = [
  pageShot('temperature', '/app/temperature'),
  {
    name: 'temperature-after-vote',
    user: 'ada',
    show: async (page, { url }) => {
      await page.goto(`${url}/app/temperature`)
      await page.getByRole('button', { name: 'Warm My Space' }).click()
      // Three seconds pass before the picture, with no condition checked.
      await page.waitForTimeout(3000)
    },
  },
  pageShot('light-and-shade', '/app/lighting'),
]
