/*
 * Mounts the support dialog with a stubbed user service and a fake server, then drives it as a
 * user would: type, submit, close, reopen. `open` prepares the dialog for both tests, and its
 * `user` argument decides between the form and the mail link. Answers are held back or swapped per
 * route, so one test can go through a late answer, a failure and a success in turn.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { servicesKey } from '../../base/services'
import { modalizer } from '../../kit/modals/modalizer'
import ContactSupportModal from './contact-support-modal.vue'

// Hoisted above the imports, so that `pageContext` already exists while the imported modules are
// evaluated.
vi.hoisted(() => (globalThis.pageContext = { supportEmail: 'help@auralo.test' }))

async function open(user = {}) {
  const provide = { [servicesKey as symbol]: { UserService: { getUserInfo: () => user } } }
  const dialog = mount(ContactSupportModal, { global: { provide }, attachTo: document.body })
  modalizer('contactSupportModal').open()
  await flushPromises()
  return dialog
}

test('ignores a late response after the dialog is reopened, and keeps the text when sending fails', async () => {
  const server = fakeServer({})
  // The first submission stays pending until `reply` is called, which leaves time to close and
  // reopen the dialog.
  const reply = server.deferReply('POST /comment/')
  const dialog = await open()
  const write = async (text: string) => {
    await dialog.get('textarea').setValue(text)
    await dialog.get('form').trigger('submit')
    await flushPromises()
  }
  await write('It drips')
  modalizer('contactSupportModal').close()
  modalizer('contactSupportModal').open()
  await flushPromises()
  await dialog.get('textarea').setValue('It still drips')
  // This answers the submission made before the dialog was closed. It must neither clear the new
  // text nor switch to the thanks page.
  reply({ success: true })
  await flushPromises()
  expect(dialog.get('textarea').element.value).toBe('It still drips')

  server.replies['POST /comment/'] = { success: false }
  await write('It still drips')
  expect(dialog.get('[role=alert]').text()).toContain('Please try again.')
  expect(dialog.get('textarea').element.value).toBe('It still drips')
  server.replies['POST /comment/'] = { success: true }
  await write('It still drips')
  expect(dialog.get('h1').text()).toBe('Thanks!')
  dialog.unmount()
})

test('shows a mailto link instead of the form when the user has a concierge address', async () => {
  const dialog = await open({ concierge_mailto: 'desk@birch.test' })
  expect(dialog.find('form').exists()).toBe(false)
  // The link uses `supportEmail` from the page context. The concierge address only decides that a
  // link replaces the form.
  expect(dialog.get('a').attributes('href')).toBe('mailto:help@auralo.test?subject=Question%20about%20Auralo')
  dialog.unmount()
})
