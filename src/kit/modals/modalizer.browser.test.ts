/*
 * Drives `Modalizer` in a real browser on a small page with a freezable region and several
 * dialogs. Tests open and close modals by name through `modalizer()`, while the props of `Page`
 * mount and unmount parts of the tree, so a modal can be open without being mounted. The outcome
 * is read from the DOM: which dialog is displayed, what has the focus and whether anything is
 * inert.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h, withDirectives } from 'vue'
import { vHoldFocus } from '../focus/hold-focus'
import { modalizer } from './modalizer'
import Modalizer from './modalizer.vue'
import { priorities, type ModalName } from './priorities'
import ScrollFreezer from './scroll-freezer.vue'

/**
 * Shared by the tests and not reset between them here, so the comparison of its whole call list
 * belongs in the first test.
 */
const closed = vi.fn()
const dialog = (name: ModalName, props = {}) =>
  h(Modalizer, { name, onClose: () => void closed(name), ...props }, () => [
    h('p', name),
    h('button', { onClick: () => modalizer(name).close() }, `close ${name}`),
  ])

const Page = defineComponent({
  props: { late: Boolean, popup: Boolean, prompt: Boolean },
  // The returned function reads `props` on each render, so `setProps` can add or remove the
  // optional parts while modals are open.
  setup: props => () => [
    h(ScrollFreezer, { name: 'mainNotModal' }, () => h('button', 'behind')),
    dialog('warningModal', { overlayClickCloses: true }),
    dialog('sessionTimeoutModal'),
    props.late ? dialog('learningModal', { overlayClickCloses: true }) : null,
    props.prompt ? dialog('deskCheckInModal', { opensByItself: true }) : null,
    props.popup ? withDirectives(h('div', { tabindex: -1 }, 'popup'), [[vHoldFocus]]) : null,
  ],
})

let page: ReturnType<typeof mount> | undefined
// Pages are attached to the body, so one left behind would show up in the next test's queries.
afterEach(() => page?.unmount())
const shown = () => [...document.querySelectorAll('.modalizer p')].map(element => element.textContent)
const focused = () => document.activeElement?.textContent

test('displays the modal with the lowest number, makes the page inert, and restores the focus on close', async () => {
  page = mount(Page, { attachTo: document.body })
  const behind = page.get('button').element
  behind.focus()

  modalizer('warningModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close warningModal'))
  // The region behind the modal is inert, so its button must refuse the focus. The popup mounted
  // next holds the focus too, but must not take it from the modal.
  behind.focus()
  expect(focused()).not.toBe('behind')
  await page.setProps({ popup: true })
  expect(focused()).toBe('close warningModal')
  await page.setProps({ popup: false })

  modalizer('sessionTimeoutModal').open()
  await vi.waitFor(() => expect(shown()).toEqual(['sessionTimeoutModal']))
  modalizer('sessionTimeoutModal').close()
  await vi.waitFor(() => expect(shown()).toEqual(['warningModal']))

  await userEvent.click(document.querySelector('.modalizer')!, { position: { x: 5, y: 5 } })
  await vi.waitFor(() => expect(shown()).toEqual([]))
  await vi.waitFor(() => expect(focused()).toBe('behind'))
  // Being covered by `sessionTimeoutModal` does not count as closing: `warningModal` appears once,
  // after the click on its overlay.
  expect(closed.mock.calls).toEqual([['sessionTimeoutModal'], ['warningModal']])
})

test('restores the focus when the covered modal closes first', async () => {
  page = mount(Page, { attachTo: document.body })
  page.get('button').element.focus()
  modalizer('warningModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close warningModal'))
  modalizer('sessionTimeoutModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close sessionTimeoutModal'))
  // The second modal took the focus from a button in this one, which is now gone. The focus must
  // therefore return to the button that had it before either opened.
  modalizer('warningModal').close()
  // This modal does not set `overlayClickCloses`, so Escape leaves it open. `learningModal` sets
  // it and closes on Escape in a later test.
  await userEvent.keyboard('{Escape}')
  expect(shown()).toEqual(['sessionTimeoutModal'])
  modalizer('sessionTimeoutModal').close()
  await vi.waitFor(() => expect(focused()).toBe('behind'))
})

test('a modal that is still loading does not hide the open modals', async () => {
  page = mount(Page, { attachTo: document.body })
  page.get('button').element.focus()
  // Open but not mounted, because `late` is still false. Once mounted it takes over from
  // `warningModal`, which gets the focus back when it closes.
  modalizer('learningModal').open()
  modalizer('warningModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close warningModal'))
  await page.setProps({ late: true })
  for (const name of ['learningModal', 'warningModal'] as const) {
    await vi.waitFor(() => expect(focused()).toBe(`close ${name}`))
    modalizer(name).close()
  }
  await vi.waitFor(() => expect(focused()).toBe('behind'))
})

test('a modal opened before it mounts is displayed once mounted, and unfreezes the page when it unmounts', async () => {
  page = mount(Page, { attachTo: document.body })
  modalizer('learningModal').open()
  // Gives Vue a chance to render, so that the empty list means that nothing is displayed, not that
  // nothing is displayed yet.
  await new Promise(resolve => setTimeout(resolve))
  expect(shown()).toEqual([])
  await page.setProps({ late: true })
  await vi.waitFor(() => expect(shown()).toEqual(['learningModal']))
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(shown()).toEqual([]))
  modalizer('learningModal').open()
  await vi.waitFor(() => expect(shown()).toEqual(['learningModal']))
  // Unmounts the modal without closing it first. The page must not stay inert.
  await page.setProps({ late: false })
  await vi.waitFor(() => expect(document.querySelector('[inert]')).toBeNull())
})

test('a modal that opens by itself ignores taps that began in its first 700 ms in view', async () => {
  page = mount(Page, { attachTo: document.body, props: { prompt: true } })
  // Presses the first button in view, holds it for `heldFor` milliseconds and returns what is
  // displayed afterwards. Browsers report `detail` 0 for clicks made with the keyboard, so 1 marks
  // this as a pointer click.
  const tap = async (heldFor = 0) => {
    const button = document.querySelector('.modalizer button')!
    button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    await new Promise(resolve => setTimeout(resolve, heldFor))
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
    await new Promise(resolve => setTimeout(resolve))
    return shown()
  }
  modalizer('deskCheckInModal').open()
  await vi.waitFor(() => expect(shown()).toEqual(['deskCheckInModal']))
  expect(await tap()).toEqual(['deskCheckInModal'])
  // The click comes after 900 ms, past the limit, but the press began within the first 700 ms.
  // What counts is when the tap began.
  expect(await tap(900)).toEqual(['deskCheckInModal'])

  modalizer('warningModal').open()
  await vi.waitFor(() => expect(shown()).toEqual(['warningModal']))
  // Closes `warningModal`, which does not open by itself and so reacts at once. The prompt comes
  // back into view and its 700 ms start again, so the next long tap is ignored too. That tap lasts
  // 900 ms, so the last one begins late enough to close the prompt.
  expect(await tap()).toEqual(['deskCheckInModal'])
  expect(await tap(900)).toEqual(['deskCheckInModal'])
  expect(await tap()).toEqual([])
})

// A set drops duplicates, so the sizes differ as soon as two modals share a number. The lowest
// number would then no longer single out one modal.
test('no two modals share a priority number', () => {
  expect(new Set(Object.values(priorities)).size).toBe(Object.keys(priorities).length)
})
