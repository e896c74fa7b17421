/*
 * Follows the promise of `openDialog` from opening to settling, for a stacked dialog and a queued
 * one. `beforeEach` activates a fresh Pinia and then mounts a dialog layer with a loader for each;
 * the order matters because `mountDialogs` needs an active Pinia. The tests then end the dialog by
 * a button, by its name, through the store or by leaving the page, and compare the settled value.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import ModalContent from './modal-content.vue'
import { modalizer } from './modalizer'
import Modalizer from './modalizer.vue'
import { useModals } from './modals-store'
import { closePageDialogs, openDialog } from './open-dialog'
import { mountDialogs } from './test-dialogs'

/**
 * Types only: this lets `openDialog` accept the name. At run time the name is absent from
 * `priorities`, which sends it to the queue.
 */
declare module './priorities' {
  interface QueuedModals {
    'test-prompt': { title: string; buttonPositive: string; buttonNegative: string }
  }
}

/**
 * Shows the room name as its button label, so `press('Oak')` finds the dialog opened for Oak and
 * makes it emit `done` with true.
 */
const Stacked = defineComponent({
  props: { roomName: String },
  emits: ['done'],
  setup:
    (props, { emit }) =>
    () =>
      h(Modalizer, { name: 'removeMeetingModal' }, () =>
        h('button', { onClick: () => emit('done', true) }, props.roomName),
      ),
})
const prompt = { title: 'Sure?', buttonPositive: 'Yes', buttonNegative: 'No' }
let dialogs: ReturnType<typeof mountDialogs>

beforeEach(() => {
  setActivePinia(createPinia())
  dialogs = mountDialogs({
    removeMeetingModal: () => Promise.resolve({ default: Stacked }),
    'test-prompt': () => Promise.resolve({ default: ModalContent }),
  })
})

test('a dialog can be reopened right after it has resolved', async () => {
  const open = (roomName: string) => openDialog('removeMeetingModal', { roomName })
  // The second call starts as soon as the first promise settles, while the first dialog may still
  // be on its way out.
  const both = (async () => [await open('Oak'), await open('Elm')])()
  await dialogs.press('Oak')
  await dialogs.press('Elm')
  expect(await both).toEqual([true, true])
})

test.each([
  ['closed by its name', () => modalizer('removeMeetingModal').close()],
  ['closed by leaving the page', closePageDialogs],
])('a stacked dialog that is %s settles without a result', async (_, close) => {
  const result = openDialog('removeMeetingModal', { roomName: 'Oak' }, { closeWithPage: true })
  await vi.waitFor(() => expect(dialogs.layer.text()).toBe('Oak'))
  close()
  expect(await result).toBeUndefined()
  await flushPromises()
  expect(dialogs.layer.text()).toBe('')
})

// The presses are wrapped in functions because `dialogs` is assigned only in `beforeEach`, after
// this table is built.
test.each([
  ['confirmed', () => dialogs.press('Yes'), true],
  ['declined', () => dialogs.press('No'), false],
  ['closed by its close button', () => useModals().close(), undefined],
  ['closed by leaving the page', closePageDialogs, undefined],
])('a queued dialog settles when it is %s; a duplicate settles at once', async (_, end, expected) => {
  const result = openDialog('test-prompt', prompt, { closeWithPage: true })
  // The duplicate gets `undefined` while the first dialog stays open, so `result` is still pending
  // here.
  expect(await openDialog('test-prompt', prompt)).toBeUndefined()
  await end()
  expect(await result).toBe(expected)
})

test('fails where no dialog host is mounted', async () => {
  dialogs.layer.unmount()
  await expect(openDialog('removeMeetingModal', { roomName: 'Oak' })).rejects.toThrow('no dialog host')
})
