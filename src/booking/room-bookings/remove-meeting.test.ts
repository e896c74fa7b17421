/*
 * Mounts the removal dialog once and answers its questions by button position, where 0 confirms
 * and 1 declines.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { confirmMeetingRemoval } from './remove-meeting'
import RemoveMeetingModal from './remove-meeting-modal.vue'

test('a room is given back only after a clear yes', async () => {
  const dialog = mount(RemoveMeetingModal)
  const press = async (index: number) => {
    await flushPromises()
    await dialog.findAll('button')[index]!.trigger('click')
  }
  // The second call settles the first with false before it stores its own question, so only the
  // second is left to answer.
  const [overtaken, wanted] = [confirmMeetingRemoval('Oak 3'), confirmMeetingRemoval('Elm 3')]
  await flushPromises()
  expect(dialog.text()).toContain('Elm 3')
  await press(0)
  expect([await overtaken, await wanted]).toEqual([false, true])
  const kept = confirmMeetingRemoval('Oak 3')
  await press(1)
  expect(await kept).toBe(false)
  dialog.unmount()
})
