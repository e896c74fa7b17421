/*
 * Drives `vKeyboardNavigation` on a three-item list with simulated key presses, from the first
 * highlight through both wrap-arounds to the closing of the list.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { vKeyboardNavigation } from './keyboard-navigation'

test('the arrow keys wrap around the list, and closing the list clears the highlight', async () => {
  // `mark` calls this method on each highlighted item, and a simulated DOM such as jsdom does not
  // implement it.
  Element.prototype.scrollIntoView = vi.fn()
  const navigation = { parentElementSelector: '#open', listContainerSelector: 'ul', activeClass: 'kb-focus' }
  const page = mount(
    {
      directives: { keyboardNavigation: vKeyboardNavigation },
      data: () => ({ navigation }),
      template: `<div v-keyboard-navigation="navigation">
        <button id="open" aria-expanded="true" /><ul><li id="a" /><li id="b" /><li id="c" /></ul>
      </div>`,
    },
    { attachTo: document.body },
  )
  // The directive adds its listeners in a timeout, so earlier key presses would do nothing.
  await new Promise(resolve => setTimeout(resolve))
  const press = async (key: string) => {
    await page.trigger('keydown', { key })
    const marked = page.findAll('.kb-focus').map(item => item.attributes('id'))
    // Checks after each key that exactly one item is highlighted and that the button names the
    // same one.
    expect(marked).toEqual([page.get('#open').attributes('aria-activedescendant')])
    return marked[0]
  }
  expect([await press('ArrowDown'), await press('ArrowDown'), await press('ArrowDown')]).toEqual(['a', 'b', 'c'])
  expect([await press('ArrowDown'), await press('ArrowUp')]).toEqual(['a', 'c'])

  page.get('#open').element.setAttribute('aria-expanded', 'false')
  // Mutation observers report after the current code has finished.
  await new Promise(resolve => setTimeout(resolve))
  expect(page.find('.kb-focus').exists()).toBe(false)
  // The highlight was cleared, so ArrowUp starts again from the end instead of continuing at "b".
  expect(await press('ArrowUp')).toBe('c')
  page.unmount()
})
