import { flushPromises, mount } from '@vue/test-utils'
import { onTestFinished, vi } from 'vitest'
import ModalLayer from './modal-layer.vue'
import type { Dialogs } from './priorities'

/** For tests: mounts a folder's dialogs as the app does. Needs an active Pinia. */
export function mountDialogs(dialogs: Dialogs, options: Parameters<typeof mount>[1] = {}) {
  const layer = mount(ModalLayer, { ...options, props: { dialogs } })
  onTestFinished(() => layer.unmount())

  /** Waits for the button with this label and presses it. */
  async function press(label: string) {
    const find = () => layer.findAll('button').find(button => button.text() === label)
    const button = await vi.waitUntil(find, { timeout: 10_000 })
    await button.trigger('click')
    await flushPromises()
  }
  return { layer, press }
}
