/*
 * Checks which clicks on a `StateLink` reach the router. The stub router builds the `href` from
 * the screen's name and records calls of `go`.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import StateLink from './state-link.vue'

const go = vi.fn(() => Promise.resolve(true))
const router = { current: { name: 'app.home' }, href: (screen: string) => `#${screen}`, includes: () => false, go }
// Clears the recorded calls but keeps the resolved value, so that each row counts from zero.
afterEach(() => go.mockClear())

test.each([
  ['a click navigates', {}, {}, 1],
  ['a click on a disabled link does not navigate', { disabled: true }, {}, 0],
  ['a Ctrl-click is left to the browser', {}, { ctrlKey: true }, 0],
])('%s', async (_, props, keys, times) => {
  const link = mount(StateLink, {
    props: { sref: 'app.temperature', ...props },
    global: { provide: { [servicesKey as symbol]: { router } as unknown as ServiceRegistry } },
  })
  expect(link.attributes('href')).toBe('#app.temperature')
  await link.trigger('click', keys)
  expect(go).toHaveBeenCalledTimes(times)
})
