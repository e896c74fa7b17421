/*
 * Connects dialog names to the components that display them. Each entry is a function returning a
 * promise of a module, so a component can stay out of the initial download until its dialog is
 * needed. The module declaration adds the payload type of one dialog to the contracts kept by the
 * modal kit.
 */
import type { Events } from '../base/events'
import type { Dialogs } from '../kit/modals/priorities'
import ReloadModal from './modals/reload-modal.vue'
import SessionTimeoutModal from './modals/session-timeout-modal.vue'

/**
 * Reuses the payload type of the event, so the dialog and the event cannot drift apart.
 */
declare module '../kit/modals/priorities' {
  interface DialogContracts {
    calendarPermissionModal: DialogContract<Events['calendarPermissionModal.show']>
  }
}

export const dialogs: Dialogs = {
  // These two come with the dialog layer, because they must open even when no further chunk can be loaded.
  reloadModal: () => Promise.resolve({ default: ReloadModal }),
  sessionTimeoutModal: () => Promise.resolve({ default: SessionTimeoutModal }),
  // From here on, the import starts when the function is called. Further calls resolve to the
  // module already loaded.
  appPromptAfterAuthModal: () => import('./first-run/app-prompt-after-auth-modal.vue'),
  onboardingModal: () => import('./first-run/onboarding-modal.vue'),
  tutorialSequenceModal: () => import('./first-run/tutorial-sequence-modal.vue'),
  contactSupportModal: () => import('./account/contact-support-modal.vue'),
  preConnectModal: () => import('./prompts/pre-connect-modal.vue'),
  calendarPermissionModal: () => import('./prompts/calendar-permission-modal.vue'),
  notificationPermissionModal: () => import('./prompts/notification-permission-modal.vue'),
  cameraPermissionModal: () => import('./prompts/camera-permission-modal.vue'),
}
