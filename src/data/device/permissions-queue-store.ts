import { defineStore } from 'pinia'
import { ref } from 'vue'
import { emit } from '../../base/events'
import { safeLocalStorage } from '../../base/storage'

/** The dialogs in which the app asks before the system does. */
export type PermissionPrompt = 'notificationPermissionModal' | 'cameraPermissionModal'

declare module '../../base/events' {
  interface Events {
    'devicePermissionsQueue.open': PermissionPrompt
  }
}

/** Shows the app's prompts one at a time, each once on a device, and none while the system itself asks. */
export const useDevicePermissionsQueue = defineStore('devicePermissionsQueue', () => {
  /** Names the prompt that led to the system's own question. */
  const isSystemDialogOpen = ref<string | null>(null)
  /** The prompt that nobody has answered yet. */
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
