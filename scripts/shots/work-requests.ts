/*
 * Shoots the work request pages for `hal` and, for `ada`, the form with a search for another
 * person open.
 */
import { pageShot, type Shot } from '../shot'

export const shots: Shot[] = [
  pageShot('work-request-page', '/app/workrequest', 'hal'),
  pageShot('work-request-desk', '/app/workrequest/d-works-2-1', 'hal'),
  {
    name: 'work-request-form',
    user: 'ada',
    async show(page, { url }) {
      await page.goto(url)
      await page.getByRole('button', { name: 'Begin facility service request' }).click()
      await page.getByLabel('Someone else').check()
      // The typed name brings up the list that the next step waits for.
      await page.getByRole('combobox', { name: 'On behalf of' }).fill('reed')
      await page.getByRole('listbox').waitFor()
    },
  },
]
