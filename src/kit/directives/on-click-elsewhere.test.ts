/*
 * Checks the directive with two panels on one page, one listening in the capture phase and one in
 * the bubble phase. Each click is judged by the names of the panels whose handlers ran.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, withDirectives } from 'vue'
import { vOnClickElsewhere } from './on-click-elsewhere'

test('fires only for outside clicks; with "bubble" it misses clicks whose propagation is stopped', async () => {
  const listener = vi.fn<(name: string) => void>()
  const panel = (name: string, modifiers = {}) =>
    withDirectives(h('div', { id: name }, [h('b', name)]), [
      [vOnClickElsewhere, () => void listener(name), undefined, modifiers],
    ])
  const Page = defineComponent(() => () => [
    panel('first'),
    panel('second', { bubble: true }),
    h('i', { onClick: (event: Event) => event.stopPropagation() }, 'quiet'),
  ])
  const page = mount(Page, { attachTo: document.body })
  const received = async (selector: string) => {
    listener.mockClear()
    await page.get(selector).trigger('click')
    return listener.mock.calls.flat()
  }
  expect(await received('#first b')).toEqual(['second'])
  expect(await received('#second b')).toEqual(['first'])
  // The capturing listener on the document runs before the element stops the event; the bubbling
  // one is never reached.
  expect(await received('i')).toEqual(['first'])
  page.unmount()
  document.body.click()
  // The one call is from the click on `i`; the click after unmounting adds none.
  expect(listener).toHaveBeenCalledTimes(1)
})
