/*
 * Runs the modal layer in a real browser and checks the focus, the frozen page and what happens
 * when a dialog cannot be loaded. The first test is one long scenario whose steps depend on each
 * other: two queued prompts close in turn, then the stacked dialogs behind them.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { on } from '../../base/events'
import { ACTIONS, type ToastResult } from '../toasts/toast-service'
import { galleryDialogs } from './gallery-dialogs'
import ModalLayer from './modal-layer.vue'
import { modalizer } from './modalizer'
import { useModals } from './modals-store'
import ScrollFreezer from './scroll-freezer.vue'

const focused = () => document.activeElement?.textContent
const isFrozen = () => document.querySelector('.scroll-freezer--frozen') !== null
const press = (name: string) => browser.getByRole('button', { name }).click()

test('a queued dialog covers stacked dialogs, and each restores the focus when it closes', async () => {
  const pinia = createPinia()
  setActivePinia(pinia)
  const dialogs = {
    ...galleryDialogs,
    'gallery-question': async () => {
      // Makes the first prompt arrive late. It must still be displayed before the second, whose
      // component is available at once.
      await new Promise(resolve => setTimeout(resolve, 100))
      return galleryDialogs['gallery-question']!()
    },
  }
  // Vue Test Utils stubs transitions by default; `transition: false` keeps the real ones.
  // Attaching to the body is necessary because detached elements cannot take the focus.
  const page = mount(
    () => [h(ScrollFreezer, { name: 'mainNotModal' }, () => h('button', 'opener')), h(ModalLayer, { dialogs })],
    { attachTo: document.body, global: { plugins: [pinia], stubs: { transition: false } } },
  )
  const opener = page.get('button').element
  const modals = useModals()
  const onReject = vi.fn()
  const showDialog = (name: 'gallery-question' | 'gallery-takeover', preventClose: boolean) =>
    modals.show({
      name,
      preventClose,
      props: { title: name, text: 'Text', buttonPositive: `Yes ${name}`, buttonNegative: 'No' },
      // Both prompts share one mock, so the name is recorded along with the value: `null` after
      // Escape, the click event after a button.
      reject: value => void onReject(name, value),
    })

  opener.focus()
  showDialog('gallery-question', false)
  showDialog('gallery-takeover', true)
  await vi.waitFor(() => expect(focused()).toBe('Yes gallery-question'))
  expect(isFrozen()).toBe(true)
  // The stacked dialog is rendered while the prompt is open, but must not take the focus from it.
  modalizer('warningModal').open()
  await browser.getByText('Close warningModal').findElement()
  expect(focused()).toBe('Yes gallery-question')

  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(focused()).toBe('Yes gallery-takeover'))
  // This prompt was queued with `preventClose`, so neither Escape nor a click near the container's
  // corner may close it. Only its own button does.
  await userEvent.keyboard('{Escape}')
  await userEvent.click(document.querySelector('.modal-container')!, { position: { x: 5, y: 5 } })
  expect(modals.activeModal?.name).toBe('gallery-takeover')
  await press('No')
  expect(onReject.mock.calls).toEqual([
    ['gallery-question', null],
    ['gallery-takeover', expect.any(MouseEvent)],
  ])

  // A dialog that opens another one stays open behind it.
  await vi.waitFor(() => expect(focused()).toBe('Open airStatusModal'))
  await press('Open airStatusModal')
  await press('Close airStatusModal')
  await press('Close warningModal')
  await vi.waitFor(() => expect(document.activeElement).toBe(opener))
  // Opens a prompt that was loaded before, to check that focus and freezing also work the second
  // time.
  showDialog('gallery-question', false)
  await vi.waitFor(() => expect(focused()).toBe('Yes gallery-question'))
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(document.activeElement).toBe(opener))
  expect(isFrozen()).toBe(false)
  page.unmount()
})

test.each([
  ['closes if the user declines to try again', ACTIONS.NOT_NOW, false],
  ['opens the reload dialog if trying again fails too', ACTIONS.APPROVE, true],
])('a dialog whose chunk fails to load %s', async (_, action, isReloadWanted) => {
  const dialogs = {
    // Rejects on every attempt, so choosing to try again leads to a second failure and then to the
    // reload dialog.
    learningModal: () => Promise.reject(new Error('gone')),
    reloadModal: galleryDialogs.airStatusModal!,
  }
  // Answers the toast at once in the user's place, with the action from the row.
  const unsubscribe = on('toast.showToast', ({ onClose }) => onClose?.({ action } as ToastResult))
  const layer = mount(ModalLayer, { attachTo: document.body, global: { plugins: [createPinia()] }, props: { dialogs } })
  modalizer('learningModal').open()
  await vi.waitFor(() => expect(modalizer('learningModal').isWanted).toBe(false), 5000)
  expect(modalizer('reloadModal').isWanted).toBe(isReloadWanted)
  modalizer('reloadModal').close()
  // Otherwise this listener would also answer the next row's toast, with the wrong action.
  unsubscribe()
  layer.unmount()
})
