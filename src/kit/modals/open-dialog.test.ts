import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import ModalContent from './modal-content.vue'
import { modalizer } from './modalizer'
import Modalizer from './modalizer.vue'
import { useModals } from './modals-store'
import { closePageDialogs, openDialog } from './open-dialog'
import { mountDialogs } from './test-dialogs'

declare module './priorities' {
  interface QueuedModals {
    'test-prompt': { title: string; buttonPositive: string; buttonNegative: string }
  }
}

const Stacked: Component = {
  props: ['roomName'],
  emits: ['done'],
  setup:
    (props: { roomName: string }, { emit }) =>
    () =>
      h(Modalizer, { name: 'removeMeetingModal' }, () =>
        h('button', { onClick: () => emit('done', true) }, props.roomName),
      ),
}
const prompt = { title: 'Sure?', buttonPositive: 'Yes', buttonNegative: 'No' }
let dialogs: ReturnType<typeof mountDialogs>

beforeEach(() => {
  setActivePinia(createPinia())
  dialogs = mountDialogs({
    removeMeetingModal: () => Promise.resolve({ default: Stacked }),
    'test-prompt': () => Promise.resolve({ default: ModalContent }),
  })
})

test('a dialog can be opened again right after it has given its result', async () => {
  const ask = (roomName: string) => openDialog('removeMeetingModal', { roomName })
  const both = (async () => [await ask('Oak'), await ask('Elm')])()
  await dialogs.press('Oak')
  await dialogs.press('Elm')
  expect(await both).toEqual([true, true])
})

test.each([
  ['closed by its name', () => modalizer('removeMeetingModal').close()],
  ['left with its page', closePageDialogs],
])('a stacked dialog that is %s settles without a result', async (_, close) => {
  const result = openDialog('removeMeetingModal', { roomName: 'Oak' }, { closeWithPage: true })
  await vi.waitFor(() => expect(dialogs.layer.text()).toBe('Oak'))
  close()
  expect(await result).toBeUndefined()
  await flushPromises()
  expect(dialogs.layer.text()).toBe('')
})

test.each([
  ['confirmed', () => dialogs.press('Yes'), true],
  ['declined', () => dialogs.press('No'), false],
  ['closed by its close button', () => useModals().close(), undefined],
  ['left with its page', closePageDialogs, undefined],
])('a queued dialog settles when it is %s; a duplicate settles at once', async (_, end, expected) => {
  const result = openDialog('test-prompt', prompt, { closeWithPage: true })
  expect(await openDialog('test-prompt', prompt)).toBeUndefined()
  await end()
  expect(await result).toBe(expected)
})
