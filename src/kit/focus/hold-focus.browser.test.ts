/*
 * Mounts a page with up to five kinds of elements that use `vHoldFocus`, opens and closes them
 * through props, and checks which element has the focus. Most checks poll with `vi.waitFor`,
 * because the directive moves the focus in a microtask or a mutation callback after the render.
 * Each test attaches its page to the document, as detached elements cannot be focused, and
 * unmounts it at the end.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h, withDirectives } from 'vue'
import { vHoldFocus } from './hold-focus'

/**
 * The directive's value for each kind; `undefined` takes the defaults, which are modal and layer
 * 0. The order of the keys is also the order in which open elements are rendered.
 */
const kinds = {
  dialog: undefined,
  other: undefined,
  toast: { modal: false },
  quiet: { modal: false, takesFocus: false },
  top: { layer: 1 },
}
type Kind = keyof typeof kinds

/**
 * `open` is searched for each kind's name as a substring, so no name may be part of another.
 * `step` is also the key of the second button, so a new step makes Vue replace that element
 * instead of changing its text.
 */
const Page = defineComponent({
  props: { open: { type: String, default: '' }, step: { type: String, default: 'second' } },
  // The `aside` is inert from the start, to show that the directive leaves foreign `inert`
  // attributes alone.
  setup: props => () => [
    h('aside', { inert: true }),
    h('main', { tabindex: -1 }, [h('button', 'page'), h('input'), h('button', { role: 'menuitem' }, 'item')]),
    ...(Object.keys(kinds) as Kind[])
      .filter(kind => props.open.includes(kind))
      .map(kind =>
        withDirectives(
          h('div', { key: kind, tabindex: -1 }, [h('button', kind), h('button', { key: props.step }, props.step)]),
          [[vHoldFocus, kinds[kind]]],
        ),
      ),
  ],
})
/**
 * A focused container yields the text of both its buttons, such as "toastsecond", which tells it
 * apart from its first button, "toast".
 */
const focused = () => document.activeElement?.textContent

/** Each step lists the open elements and the text of the focused one. A toast is focused as a whole. */
test.each<[string, ...[open: string, focus: string][]]>([
  ['the lower dialog closes first', ['dialog', 'dialog'], ['dialog other', 'other'], ['other', 'other'], ['', 'page']],
  [
    'the upper dialog closes first',
    ['dialog', 'dialog'],
    ['dialog other', 'other'],
    ['dialog', 'dialog'],
    ['', 'page'],
  ],
  ['a menu closes as its dialog opens', ['other', 'other'], ['dialog', 'dialog'], ['', 'page']],
  [
    'a dialog opens over a toast',
    ['toast', 'toastsecond'],
    ['toast dialog', 'dialog'],
    ['dialog', 'dialog'],
    ['', 'page'],
  ],
  ['a toast opens under a dialog', ['dialog', 'dialog'], ['dialog toast', 'dialog'], ['toast', 'page'], ['', 'page']],
  ['an element opens that does not take the focus', ['quiet', 'page'], ['', 'page']],
  ['a dialog opens below another', ['top', 'top'], ['top dialog', 'top'], ['dialog', 'dialog'], ['', 'page']],
])('focuses the right element when %s', async (_, ...steps) => {
  const page = mount(Page, { attachTo: document.body })
  // Gives the directive an element to return to, which is why the lists end with "page".
  page.get('button').element.focus()
  for (const [open, focus] of steps) {
    await page.setProps({ open })
    await vi.waitFor(() => expect(focused()).toBe(focus))
  }
  // With all holders closed, the directive must have removed each `inert` that it set, but not the
  // one that the `aside` had before.
  expect([...document.querySelectorAll('[inert]')].map(element => element.tagName)).toEqual(['ASIDE'])
  page.unmount()
})

test('elements outside a dialog cannot be focused, and Tab wraps around inside it', async () => {
  const page = mount(Page, { attachTo: document.body, props: { open: 'dialog' } })
  await vi.waitFor(() => expect(focused()).toBe('dialog'))
  // The page's button is inside the inert `main`, so this call must leave the focus in the dialog.
  page.get('button').element.focus()
  expect(focused()).toBe('dialog')
  // The first Tab is the browser's own move. The second starts at the last stop and the third at
  // the first, where `keepTabInside` wraps around.
  for (const [key, focus] of [
    ['{Tab}', 'second'],
    ['{Tab}', 'dialog'],
    ['{Shift>}{Tab}{/Shift}', 'second'],
  ] as const) {
    await userEvent.keyboard(key)
    expect(focused()).toBe(focus)
  }
  page.unmount()
})

test('a dialog that opens while the user is typing focuses none of its buttons', async () => {
  const page = mount(Page, { attachTo: document.body })
  page.get('input').element.focus()
  await page.setProps({ open: 'dialog' })
  // The focus was in an input, so the dialog's container gets it, not its first button.
  await vi.waitFor(() => expect(focused()).toBe('dialogsecond'))
  // The container comes before its own stops, so without special handling Shift+Tab would leave
  // the dialog; it has to go to the last stop.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}')
  expect(focused()).toBe('second')
  await page.setProps({ open: '' })
  await vi.waitFor(() => expect(document.activeElement).toBe(page.get('input').element))
  page.unmount()
})

test.each(['dialog', 'toast'])('in a %s, content that replaces the focused element gets the focus', async open => {
  const page = mount(Page, { attachTo: document.body, props: { open } })
  // Lets the microtask queued on mount run first. For the toast it would otherwise move the focus
  // from the button to the toast itself, and nothing focused would then be replaced.
  await page.vm.$nextTick()
  page.findAll('button').at(-1)!.element.focus()
  await page.setProps({ step: 'third' })
  await vi.waitFor(() => expect(focused()).toBe('third'))
  page.unmount()
})

test.each(['input', '[role=menuitem]'])('a toast does not take the focus from "%s"', async busy => {
  const page = mount(Page, { attachTo: document.body })
  const field = page.get<HTMLElement>(busy).element
  field.focus()
  await page.setProps({ open: 'toast' })
  await page.setProps({ open: '' })
  // Polling would pass at once here, as the focus is expected to stay put. Waiting for a new task
  // gives every queued focus update the chance to go wrong first.
  await new Promise(resolve => setTimeout(resolve))
  expect(document.activeElement).toBe(field)
  page.unmount()
})
