import { defineStore } from 'pinia'
import { ref } from 'vue'
import { emit } from '../../base/events'
import { safeLocalStorage } from '../../base/storage'

/** The app's own dialogs, shown before the corresponding OS permission dialog. */
export type PermissionPrompt = 'notificationPermissionModal' | 'cameraPermissionModal'

declare module '../../base/events' {
  interface Events {
    'devicePermissionsQueue.open': PermissionPrompt
  }
}

/** Shows permission prompts one at a time, each once per device, and never while an OS dialog is open. */
export const useDevicePermissionsQueue = defineStore('devicePermissionsQueue', () => {
  /** The name of the prompt that triggered the open OS permission dialog, or null. */
  const isSystemDialogOpen = ref<string | null>(null)
  /** The prompt that is open and not yet answered. */
  const previousCustomModal = ref<PermissionPrompt | null>(null)
  const customModalQueue = ref<PermissionPrompt[]>([])

  function openCustomModal() {
    if (isSystemDialogOpen.value || previousCustomModal.value) return
    const prompt = customModalQueue.value.pop()
    if (!prompt || safeLocalStorage.get(prompt)) return
    previousCustomModal.value = prompt
    safeLocalStorage.set(prompt, true)
    emit('devicePermissionsQueue.open', prompt)
  }

  return {
    isSystemDialogOpen,
    previousCustomModal,
    customModalQueue,
    setIsSystemDialogOpen(prompt: string | null) {
      isSystemDialogOpen.value = prompt
      openCustomModal()
    },
    setPreviousCustomModal(prompt: PermissionPrompt | null) {
      previousCustomModal.value = prompt
      openCustomModal()
    },
    appendToCustomModalQueue(prompt: PermissionPrompt) {
      customModalQueue.value.push(prompt)
      openCustomModal()
    },
  }
})
