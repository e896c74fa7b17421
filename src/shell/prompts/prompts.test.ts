/*
 * Checks that permission prompts wait for one another and for the phone's own permission dialog. A
 * fake phone captures the callbacks that report the closing of that dialog, and a test fires one
 * of them to let the queue move on. A shared helper mounts a prompt, presses one of its buttons
 * and confirms that the prompt closes.
 */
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

// The prompts ignore input for their first 700 ms in view.
vi.mock('../../kit/focus/early-input', () => ({ ignoreEarlyInput: () => {}, restartNoticeTime: () => {} }))

/** The ways in which a test can close the OS permission dialog. */
let closeSystemDialog: Record<'answer' | 'refuse' | 'change' | 'resume', () => void>
const device = { platform: 'iOS' }

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  // The promise stays pending, like an open OS dialog, until the test calls answer or refuse.
  // Those two are filled in when the permission is requested, so a test must accept the prompt
  // before it triggers them.
  const requestPermission = () =>
    new Promise<never>((resolve, reject) =>
      Object.assign(closeSystemDialog, { answer: () => resolve({} as never), refuse: () => reject(new Error('no')) }),
    )
  // New empty callbacks keep a test from firing one captured by an earlier test.
  closeSystemDialog = { answer: () => {}, refuse: () => {}, change: () => {}, resume: () => {} }
  const phone = {
    isMobileApp: false,
    device,
    pushPlugin: { requestPermission, getToken: () => Promise.resolve('') },
    qrScanner: { checkCameraPermission: requestPermission },
    locationPermissions: {
      openLocationPermissionSettings: () => {},
      listenLocationPermissionChange: (changed: () => void) => (closeSystemDialog.change = changed),
    },
    // Keeps the most recent listener. The returned unsubscribe function does nothing, so a
    // listener can still be called after it was removed.
    onResume(resumed: () => void) {
      closeSystemDialog.resume = resumed
      return () => {}
    },
  }
  installPhone(phone as unknown as Phone)
})

/**
 * Expects the accept button first and the decline button second in the dialog. The dialog is
 * mounted before it is opened by name, and its buttons must be gone after the click.
 */
async function answerPrompt(name: ModalName, dialog: Component, isAllowed: boolean) {
  const prompt = mount(dialog)
  modalizer(name).open()
  await flushPromises()
  await prompt.findAll('button')[isAllowed ? 0 : 1]!.trigger('click')
  await flushPromises()
  expect(prompt.find('button').exists()).toBe(false)
  prompt.unmount()
}

// The third column names the way in which the OS dialog closes. A refusal and an app resume must
// release the queue just as an answer does.
test.each<[PermissionPrompt | 'preConnectModal', Component, keyof typeof closeSystemDialog]>([
  ['cameraPermissionModal', CameraPermissionModal, 'answer'],
  ['cameraPermissionModal', CameraPermissionModal, 'refuse'],
  ['cameraPermissionModal', CameraPermissionModal, 'resume'],
  ['notificationPermissionModal', NotificationPermissionModal, 'answer'],
  ['notificationPermissionModal', NotificationPermissionModal, 'refuse'],
  ['preConnectModal', PreConnectModal, 'change'],
  ['preConnectModal', PreConnectModal, 'resume'],
])('after %s is accepted, the next prompt waits until the OS dialog closes (%#)', async (name, dialog, trigger) => {
  const opened: string[] = []
  const unsubscribe = on('devicePermissionsQueue.open', prompt => opened.push(prompt))
  const queue = useDevicePermissionsQueue()
  const next = name === 'cameraPermissionModal' ? 'notificationPermissionModal' : 'cameraPermissionModal'
  // The pre-connect prompt is not one of the queue's own prompts, so the helper opens it without
  // queueing it.
  if (name !== 'preConnectModal') queue.appendToCustomModalQueue(name)
  await answerPrompt(name, dialog, true)
  // The listener has been recording since before the first prompt was queued. Dropping those
  // entries makes the checks below concern just the next prompt.
  opened.length = 0
  queue.appendToCustomModalQueue(next)
  expect(opened).toEqual([])
  closeSystemDialog[trigger]()
  await flushPromises()
  expect(opened).toEqual([next])
  unsubscribe()
})

test('opens the next prompt immediately after "Maybe Later"', async () => {
  const queue = useDevicePermissionsQueue()
  queue.appendToCustomModalQueue('cameraPermissionModal')
  queue.appendToCustomModalQueue('notificationPermissionModal')
  await answerPrompt('cameraPermissionModal', CameraPermissionModal, false)
  // No closeSystemDialog callback is fired before this check, so declining alone has to move the
  // queue on.
  expect(queue.previousCustomModal).toBe('notificationPermissionModal')
  expect(useAppPermissions().maybeLater).toBe(true)
})

test('calls confirm only when the calendar prompt is approved, and needs no cancel callback', async () => {
  listenForPrompts()
  const { press } = mountDialogs(dialogs)
  const confirm = vi.fn()
  // The mock is not reset between the passes, so declining has to come first: the count is 0 after
  // the first pass and 1 after the second.
  for (const isAllowed of [false, true]) {
    emit('calendarPermissionModal.show', { confirm })
    await press(isAllowed ? texts.calendar.allow : texts.calendar.later)
    expect(confirm).toHaveBeenCalledTimes(Number(isAllowed))
  }
})
