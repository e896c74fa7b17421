/*
 * Mounts `ExpandableText` in a real browser, because whether a text overflows depends on actual
 * layout.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import ExpandableText from './expandable-text.vue'

test('only text that overflows its line can be expanded, even if it was hidden when mounted', async () => {
  const hit = vi.fn()
  const Hit = defineComponent({
    props: { shown: Boolean },
    setup: props => () =>
      h('div', { style: { width: '200px', display: props.shown ? 'block' : 'none' }, onClick: hit }, [
        h(ExpandableText, null, () => 'Short'),
        h(ExpandableText, null, () => 'A long text '.repeat(10)),
      ]),
  })
  const page = mount(Hit, { attachTo: document.body })
  // Under `display: none` neither text has a width, so overflow can only be found once the parent
  // is shown.
  await page.setProps({ shown: true })
  const [short, long] = page.findAll('.expandable-text').map(each => each.element as HTMLElement)
  // One button for two texts: only the long one may offer to expand.
  await vi.waitFor(() => expect(page.findAll('button')).toHaveLength(1))

  // A click on a text that fits bubbles up to the parent's handler.
  await userEvent.click(short!)
  expect(hit).toHaveBeenCalledTimes(1)
  const folded = long!.clientHeight
  await userEvent.click(long!)
  expect(long!.clientHeight).toBeGreaterThan(2 * folded)
  page.get('button').element.focus()
  await userEvent.keyboard('{Enter}')
  expect(long!.clientHeight).toBe(folded)
  // Still one, so neither expanding nor folding reached the parent.
  expect(hit).toHaveBeenCalledTimes(1)
  page.unmount()
})
