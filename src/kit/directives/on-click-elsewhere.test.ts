import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, withDirectives } from 'vue'
import { vOnClickElsewhere } from './on-click-elsewhere'

test('hears clicks outside only; with "bubble", not those that are kept from it', async () => {
  const hear = vi.fn<(name: string) => void>()
  const panel = (name: string, modifiers = {}) =>
    withDirectives(h('div', { id: name }, [h('b', name)]), [
      [vOnClickElsewhere, () => void hear(name), undefined, modifiers],
    ])
  const Page = defineComponent(() => () => [
    panel('first'),
    panel('second', { bubble: true }),
    h('i', { onClick: (event: Event) => event.stopPropagation() }, 'quiet'),
  ])
  const page = mount(Page, { attachTo: document.body })
  const heard = async (selector: string) => {
    hear.mockClear()
    await page.get(selector).trigger('click')
    return hear.mock.calls.flat()
  }
  expect(await heard('#first b')).toEqual(['second'])
  expect(await heard('#second b')).toEqual(['first'])
  expect(await heard('i')).toEqual(['first'])
  page.unmount()
  document.body.click()
  expect(hear).toHaveBeenCalledTimes(1)
})
