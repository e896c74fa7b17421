/*
 * Registers the comfort dialogs with the app's modal system. The module augmentation adds their
 * contracts to the shared interface, and `dialogs` maps the same names to loaders. A modal's code
 * is imported only when its loader is called, so it costs nothing until then.
 */
import type { StatusReply } from '../base/records/comfort'
import type { Dialogs } from '../kit/modals/priorities'
import type { ZoneAnnouncement } from './zone/announcements'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    conflictPreventionModal: DialogContract<{ kind: 'opposing' | 'cancelling' }, boolean>
    /** `isConfirmed` skips the prompt and cancels at once. */
    cancelRequestModal: DialogContract<{ isConfirmed: boolean }>
    learningModal: DialogContract
    /**
     * Null and undefined are excluded, so a caller must have an air status before it can open this
     * dialog.
     */
    airStatusModal: DialogContract<{ statusKey: NonNullable<StatusReply['ambient_air']> }>
    warningModal: DialogContract<{ warning: ZoneAnnouncement }>
    sceneControlModal: DialogContract
    lightControlModal: DialogContract
  }
}

export const dialogs: Dialogs = {
  conflictPreventionModal: () => import('./requests/conflict-prevention-modal.vue'),
  cancelRequestModal: () => import('./requests/cancel-request-modal.vue'),
  learningModal: () => import('./learning/learning-modal.vue'),
  airStatusModal: () => import('./zone/air-status-modal.vue'),
  warningModal: () => import('./zone/warning-modal.vue'),
  sceneControlModal: () => import('./lights/scene-control-modal.vue'),
  lightControlModal: () => import('./lights/light-control-modal.vue'),
}
