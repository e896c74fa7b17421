/*
 * Mounts the toast panel with only a description and checks how plain text and markup come out.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { tEscaped } from '../text/escape-html'
import ToastPanel from './toast-panel.vue'

const render = (description: string) =>
  mount(ToastPanel, { props: { toast: { title: '', description, icon: undefined, buttons: [] } } })

test('renders a description without tags at once, without waiting for the sanitizer', () => {
  // Nothing is awaited after mounting, so the text must be there on the first render, with the
  // escaped entities shown as characters again.
  expect(render(tEscaped('{title} is saved', { title: 'R&D <b>' })).text()).toBe('R&D <b> is saved')
})

test('renders markup in a description, but no scripts and no markup from its placeholders', async () => {
  const panel = render(tEscaped('<b onclick="alert(1)">{title}</b> is saved', { title: '<i>R&D</i>' }))
  // Markup appears only after asynchronous work, hence the polling. The value's own `<i>` must
  // still be text.
  await vi.waitFor(() => expect(panel.get('b').html()).toBe('<b>&lt;i&gt;R&amp;D&lt;/i&gt;</b>'), 5000)
})
