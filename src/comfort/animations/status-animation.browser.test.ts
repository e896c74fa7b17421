/*
 * Checks that the animation follows both the viewport and the status. It mounts the component into
 * the page, waits for its SVG, and compares the markup 100 ms apart to tell whether frames are
 * being drawn. Changing `imageKey` must then replace the SVG element, and `default` must remove
 * it.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import StatusAnimation from './status-animation.vue'

test('a status animation plays only while it is in the viewport, and restarts when the status changes', async () => {
  const page = mount(StatusAnimation, { props: { imageKey: 'error' }, attachTo: document.body })
  const moves = async (element: Element) => {
    const before = element.innerHTML
    await new Promise(resolve => setTimeout(resolve, 100))
    return element.innerHTML !== before
  }
  // The player's chunk may load slowly on a busy machine.
  await vi.waitFor(() => expect(page.find('svg').exists()).toBe(true), 5000)
  const first = page.get('svg').element
  await vi.waitFor(async () => expect(await moves(first)).toBe(true))

  // Pushes the animation below the viewport, so that the player has to stop requesting frames.
  document.body.style.paddingTop = '2000px'
  await vi.waitFor(async () => expect(await moves(first)).toBe(false))
  document.body.style.paddingTop = ''
  await vi.waitFor(async () => expect(await moves(first)).toBe(true))

  await page.setProps({ imageKey: 'lockedout' })
  await vi.waitFor(() => expect(page.get('svg').element).not.toBe(first))
  await page.setProps({ imageKey: 'default' })
  await vi.waitFor(() => expect(page.find('svg').exists()).toBe(false))
  page.unmount()
})
