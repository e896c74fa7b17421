/*
 * Shoots each gallery part in full height, and those in `openers` once more after a press, so
 * `modals` gives `kit-modals` and `kit-modals-open`.
 */
import { galleryParts } from '../gallery'
import type { Shot } from '../shot'

/** The gallery parts that show more after a press, with the button's name. */
const openers = { controls: 'Add to', modals: 'Ask two questions', toasts: 'Show them' }

export const shots: Shot[] = [
  ...galleryParts.map(
    (part): Shot => ({
      name: `kit-${part}`,
      fullPage: true,
      show: async (page, { galleryUrl }) => page.goto(`${await galleryUrl()}?part=${part}`),
    }),
  ),
  ...Object.entries(openers).map(
    ([part, name]): Shot => ({
      name: `kit-${part}-open`,
      // No `fullPage` here: what opens is shown as it lies in the viewport.
      show: async (page, { galleryUrl }) => {
        await page.goto(`${await galleryUrl()}?part=${part}`)
        await page.getByRole('button', { name }).click()
      },
    }),
  ),
]
