/*
 * Drives stacked modals through `modalizer(name)` and reads the outcome from the DOM: the
 * paragraphs inside `.modalizer`, and the element that has the focus. Each test mounts `Page`
 * attached to the document, because detached elements cannot take the focus, and `afterEach`
 * unmounts it. Opening and closing take effect in microtasks and Vue renders later still, so most
 * expectations poll with `vi.waitFor`.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { modalizer } from './modalizer'
import Modalizer from './modalizer.vue'
import { priorities, type ModalName } from './priorities'
import ScrollFreezer from './scroll-freezer.vue'

/**
 * Nothing in this file resets the mock, so a test placed before the first one could add calls to
 * the list compared there.
 */
const closed = vi.fn()
const dialog = (name: ModalName, props = {}) =>
  h(Modalizer, { name, onClose: () => void closed(name), ...props }, () => [
    h('p', name),
    h('button', { onClick: () => modalizer(name).close() }, `close ${name}`),
  ])

const Page = defineComponent({
  props: { late: Boolean },
  setup: props => () => [
    h(ScrollFreezer, { name: 'mainNotModal' }, () => h('button', 'behind')),
    dialog('warningModal', { overlayClickCloses: true }),
    dialog('sessionTimeoutModal'),
    props.late ? dialog('learningModal') : null,
  ],
})

let page: ReturnType<typeof mount> | undefined
afterEach(() => page?.unmount())
const shown = () => [...document.querySelectorAll('.modalizer p')].map(element => element.textContent)
const focused = () => document.activeElement?.textContent

test('the lowest number shows, the page behind is out of reach, and the focus finds its way back', async () => {
  page = mount(Page, { attachTo: document.body })
  const behind = page.get('button').element
  behind.focus()

  modalizer('warningModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close warningModal'))
  behind.focus()
  expect(focused()).not.toBe('behind')

  // Number 2 beats 17, so this modal covers the warning, which stays open underneath and shows
  // again after the close.
  modalizer('sessionTimeoutModal').open()
  await vi.waitFor(() => expect(shown()).toEqual(['sessionTimeoutModal']))
  modalizer('sessionTimeoutModal').close()
  await vi.waitFor(() => expect(shown()).toEqual(['warningModal']))

  // A point 5 pixels from the corner lies beside the dialog, so the click reaches the overlay.
  await userEvent.click(document.querySelector('.modalizer')!, { position: { x: 5, y: 5 } })
  await vi.waitFor(() => expect(shown()).toEqual([]))
  await vi.waitFor(() => expect(focused()).toBe('behind'))
  expect(closed.mock.calls).toEqual([['sessionTimeoutModal'], ['warningModal']])
})

test('the focus also finds its way back when the covered modal closes first', async () => {
  page = mount(Page, { attachTo: document.body })
  page.get('button').element.focus()
  modalizer('warningModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close warningModal'))
  modalizer('sessionTimeoutModal').open()
  await vi.waitFor(() => expect(focused()).toBe('close sessionTimeoutModal'))
  // The covered modal's button, which had the focus before the second modal opened, is no longer
  // there to return to.
  modalizer('warningModal').close()
  modalizer('sessionTimeoutModal').close()
  await vi.waitFor(() => expect(focused()).toBe('behind'))
})

test('a modal that is asked for before it exists shows when it comes', async () => {
  page = mount(Page, { attachTo: document.body })
  modalizer('learningModal').open()
  // A timer runs after the pending microtasks, so `open()` has already taken effect here and found
  // no registered component.
  await new Promise(resolve => setTimeout(resolve))
  expect(shown()).toEqual([])
  await page.setProps({ late: true })
  await vi.waitFor(() => expect(shown()).toEqual(['learningModal']))
})

test('no two modals share a number', () => {
  // `checkIfOpen` compares numbers, so two open modals sharing the lowest one would both count as
  // displayed.
  expect(new Set(Object.values(priorities)).size).toBe(Object.keys(priorities).length)
})
