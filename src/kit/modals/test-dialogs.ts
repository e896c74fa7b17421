import { flushPromises, mount, type ComponentMountingOptions } from '@vue/test-utils'
import { onTestFinished, vi } from 'vitest'
import ModalLayer from './modal-layer.vue'
import type { Dialogs } from './priorities'

type GlobalMountOptions = ComponentMountingOptions<unknown>['global']

/** For tests: mounts a folder's dialogs as the app does. Needs an active Pinia. */
export function mountDialogs(dialogs: Dialogs, global: GlobalMountOptions = {}) {
  const layer = mount(ModalLayer, { global, props: { dialogs } })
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
