import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { emit, on } from '../../base/events'
import { installPhone, type Phone } from '../../base/phone'
import { useAppPermissions } from '../../data/device/app-permissions-store'
import { useDevicePermissionsQueue, type PermissionPrompt } from '../../data/device/permissions-queue-store'
import { modalizer } from '../../kit/modals/modalizer'
import type { ModalName } from '../../kit/modals/priorities'
import { mountDialogs } from '../../kit/modals/test-dialogs'
import { dialogs } from '../dialogs'
import CameraPermissionModal from './camera-permission-modal.vue'
import NotificationPermissionModal from './notification-permission-modal.vue'
import PreConnectModal from './pre-connect-modal.vue'
import { listenForPrompts } from './prompts'
import { texts } from './texts'

/** What ends the phone's own question. */
let end: Record<'answer' | 'refuse' | 'change' | 'resume', () => void>
const device = { platform: 'iOS' }

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  const ask = () =>
    new Promise<never>((resolve, reject) =>
      Object.assign(end, { answer: () => resolve({} as never), refuse: () => reject(new Error('no')) }),
    )
  end = { answer: () => {}, refuse: () => {}, change: () => {}, resume: () => {} }
  const phone = {
    isMobileApp: false,
    device,
    pushPlugin: { requestPermission: ask, getToken: () => Promise.resolve('') },
    qrScanner: { checkCameraPermission: ask },
    locationPermissions: {
      openLocationPermissionSettings: () => {},
      listenLocationPermissionChange: (changed: () => void) => (end.change = changed),
    },
    onResume(resumed: () => void) {
      end.resume = resumed
      return () => {}
    },
  }
  installPhone(phone as unknown as Phone)
})

async function answer(name: ModalName, dialog: Component, isAllowed: boolean) {
  const prompt = mount(dialog)
  modalizer(name).open()
  await flushPromises()
  await prompt.findAll('button')[isAllowed ? 0 : 1]!.trigger('click')
  await flushPromises()
  expect(prompt.find('button').exists()).toBe(false)
  prompt.unmount()
}

test.each<[PermissionPrompt | 'preConnectModal', Component, keyof typeof end]>([
  ['cameraPermissionModal', CameraPermissionModal, 'answer'],
  ['cameraPermissionModal', CameraPermissionModal, 'refuse'],
  ['cameraPermissionModal', CameraPermissionModal, 'resume'],
  ['notificationPermissionModal', NotificationPermissionModal, 'answer'],
  ['notificationPermissionModal', NotificationPermissionModal, 'refuse'],
  ['preConnectModal', PreConnectModal, 'change'],
  ['preConnectModal', PreConnectModal, 'resume'],
])('after "yes" to %s the next prompt waits for the system’s own question to end (%3$s)', async (name, dialog, way) => {
  const opened: string[] = []
  const forget = on('devicePermissionsQueue.open', prompt => opened.push(prompt))
  const queue = useDevicePermissionsQueue()
  const next = name === 'cameraPermissionModal' ? 'notificationPermissionModal' : 'cameraPermissionModal'
  if (name !== 'preConnectModal') queue.appendToCustomModalQueue(name)
  await answer(name, dialog, true)
  opened.length = 0
  queue.appendToCustomModalQueue(next)
  expect(opened).toEqual([])
  end[way]()
  await flushPromises()
  expect(opened).toEqual([next])
  forget()
})

test('after "later" the next prompt comes at once', async () => {
  const queue = useDevicePermissionsQueue()
  queue.appendToCustomModalQueue('cameraPermissionModal')
  queue.appendToCustomModalQueue('notificationPermissionModal')
  await answer('cameraPermissionModal', CameraPermissionModal, false)
  expect(queue.previousCustomModal).toBe('notificationPermissionModal')
  expect(useAppPermissions().maybeLater).toBe(true)
})

test('the calendar’s page opens within the click, and "no" needs nobody who listens', async () => {
  listenForPrompts()
  const { press } = mountDialogs(dialogs)
  const confirm = vi.fn()
  for (const isAllowed of [false, true]) {
    emit('calendarPermissionModal.show', { confirm })
    await press(isAllowed ? texts.calendar.allow : texts.calendar.later)
    expect(confirm).toHaveBeenCalledTimes(Number(isAllowed))
  }
})
