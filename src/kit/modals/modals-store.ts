import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { trackEvent, type Properties } from '../../base/analytics'
import type { QueuedModals } from './priorities'

export interface ModalRequest<Name extends keyof QueuedModals = keyof QueuedModals> {
  name: Name
  props: QueuedModals[Name]
  /** Called when the user confirms, with the dialog's result or null. */
  resolve?(value: unknown): void
  /** Called when the user declines. The value is null if the dialog was only dismissed. */
  reject?(value: unknown): void
  /** Called when the dialog leaves the queue, however it was closed. */
  onClosed?(): void
  /** "wide" suits lists. The takeovers fill the screen with white: always, or below 768 px. */
  display?: 'wide' | 'takeover' | 'takeover-at-mobile'
  dialogClass?: string
  /** Neither Escape nor a tap beside the dialog closes it. */
  preventClose?: boolean
  /** Element ids for `aria-labelledby` (by default the dialog's title) and `aria-describedby`. */
  labelledby?: string
  describedby?: string
  tracking?: Properties
}

/** A queue of dialogs that are displayed one at a time, first in, first out. */
export const useModals = defineStore('modals', () => {
  /** The first request is the dialog on screen. */
  const requests = shallowRef<readonly ModalRequest[]>([])
  const activeModal = computed(() => requests.value[0])

  const track = (eventName: string, { name, tracking }: ModalRequest, more?: Properties) =>
    trackEvent(eventName, { 'Modal Name': name, ...tracking, ...more })

  /** Returns false when a dialog of that name is already queued. */
  function show<Name extends keyof QueuedModals>(request: ModalRequest<Name>) {
    if (requests.value.some(({ name }) => name === request.name)) return false
    if (!activeModal.value) track('Modal Opened', request)
    requests.value = [...requests.value, request]
    return true
  }

  function remove(name?: string) {
    const removed = requests.value.find(request => request.name === name)
    requests.value = requests.value.filter(request => request !== removed)
    removed?.onClosed?.()
  }

  function settle(how: 'resolve' | 'reject', value: unknown, tracking?: Properties) {
    const request = activeModal.value
    if (!request) return
    try {
      request[how]?.(value)
    } finally {
      track('Modal Closed', request, tracking)
      remove(request.name)
    }
  }

  /** Dismisses the active dialog, or removes the named one from the queue if it is still waiting. */
  function hide({
    name = activeModal.value?.name,
    tracking,
  }: { name?: keyof QueuedModals; tracking?: Properties } = {}) {
    if (name === activeModal.value?.name) settle('reject', null, tracking)
    else remove(name)
  }

  return {
    activeModal,
    show,
    hide,
    remove,
    resolve: (value: unknown = null) => settle('resolve', value),
    reject: (value: unknown = null) => settle('reject', value),
    /** Closes the active dialog without calling `resolve` or `reject`. */
    close: () => remove(activeModal.value?.name),
  }
})
