/*
 * Drives the dropdown, popover and tooltip in a real browser, because their behavior depends on
 * layout, focus and pointer events. The tests mount the same page and then read the open bubbles'
 * texts and the focused element from the document. Where a change may take a moment they poll with
 * `waitFor`; a plain `expect` right after an action demands that the change is already there.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h, nextTick } from 'vue'
import { emit } from '../../base/events'
import '../styles/tokens.css'
import CoreTooltip from './core-tooltip.vue'
import Dropdown from './dropdown.vue'
import Popover from './popover.vue'

const chosen = vi.fn()
const menu = (menuId: string) =>
  h(Dropdown, { menuId, label: menuId }, () =>
    ['one', 'two'].map(name => h('button', { role: 'menuitem', onClick: () => void chosen(menuId, name) }, name)),
  )
/**
 * The popover sits in the bottom right corner of the window, where a bubble merely centered on its
 * trigger could stick out.
 */
const Page = defineComponent(() => () => [
  menu('first'),
  menu('second'),
  h('div', { style: 'position: fixed; right: 0; bottom: 0' }, [
    h('p', 'map'),
    h(Popover, { popoverId: 'hint' }, () => 'Toggle map layers'),
  ]),
  h(CoreTooltip, { text: 'why', hover: true }, () => 'info'),
])

let page: ReturnType<typeof mount> | undefined
afterEach(() => page?.unmount())
const shown = () => [...document.querySelectorAll('.float-bubble')].map(element => element.textContent)
const focused = () => document.activeElement?.textContent

test('a menu works by keyboard and by pointer, and restores the focus when it closes', async () => {
  page = mount(Page, { attachTo: document.body })
  document.getElementById('first-btn')!.focus()
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(focused()).toBe('one'))
  // From the first item, ArrowUp wraps around to the last one, so Enter chooses "two".
  await userEvent.keyboard('{ArrowUp}{Enter}')
  expect(chosen.mock.calls).toEqual([['first', 'two']])
  await vi.waitFor(() => expect(shown()).toEqual([]))
  await vi.waitFor(() => expect(document.activeElement?.id).toBe('first-btn'))

  await userEvent.click(document.getElementById('first-btn')!)
  // The texts of both items run together, as `textContent` puts nothing between them.
  await vi.waitFor(() => expect(shown()).toEqual(['onetwo']))
  // A single click has to close the first menu and open the second.
  await userEvent.click(document.getElementById('second-btn')!)
  await vi.waitFor(() => expect(document.querySelector('#second-list')).not.toBeNull())
  expect(document.querySelector('#first-list')).toBeNull()
  // A click on the button of an open menu must leave it closed, not close it and open it again.
  await userEvent.click(document.getElementById('second-btn')!)
  await vi.waitFor(() => expect(shown()).toEqual([]))
})

test('a popover opens by its id, stays inside the window, and closes on the next click anywhere', async () => {
  page = mount(Page, { attachTo: document.body })
  emit('togglePopover', { popoverId: 'hint', keepExistingPopover: true })
  await vi.waitFor(() => expect(shown()).toEqual(['Toggle map layers']))
  await vi.waitFor(() => {
    const { right, bottom, left } = document.querySelector('.float-bubble')!.getBoundingClientRect()
    // The trigger is at the right edge, so a small `left` would mean that the bubble was not
    // placed beside it.
    expect(left).toBeGreaterThan(100)
    expect(right).toBeLessThanOrEqual(innerWidth)
    expect(bottom).toBeLessThanOrEqual(innerHeight)
  })
  await userEvent.click(document.querySelector('p')!)
  expect(shown()).toEqual([])

  emit('togglePopover', { popoverId: 'hint' })
  await nextTick()
  // The event's name contains the popover's id.
  emit('popover.hint.close')
  await nextTick()
  expect(shown()).toEqual([])
})

test('a tooltip closes on Escape, on blur, on an outside click and when the mouse leaves', async () => {
  page = mount(Page, { attachTo: document.body })
  const trigger = page.get<HTMLElement>('[name=toggleTooltip]').element
  // The four ways share one mounted page, so each must leave the tooltip closed for the next click
  // to open it again.
  for (const end of [
    () => userEvent.keyboard('{Escape}'),
    () => userEvent.tab(),
    () => userEvent.click(document.querySelector('p')!),
    () => userEvent.unhover(trigger),
  ]) {
    await userEvent.click(trigger)
    expect(shown()).toEqual(['why'])
    await end()
    expect(shown()).toEqual([])
  }
  trigger.focus()
  await userEvent.keyboard('{Enter}')
  expect(shown()).toEqual(['why'])
  await userEvent.keyboard('{Enter}')
  expect(shown()).toEqual([])
})
