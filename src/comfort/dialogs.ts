import type { Dialogs } from '../kit/modals/priorities'

export const dialogs: Dialogs = {
  conflictPreventionModal: () => import('./requests/conflict-prevention-modal.vue'),
  cancelRequestModal: () => import('./requests/cancel-request-modal.vue'),
  learningModal: () => import('./learning/learning-modal.vue'),
  airStatusModal: () => import('./zone/air-status-modal.vue'),
  warningModal: () => import('./zone/warning-modal.vue'),
  sceneControlModal: () => import('./lights/scene-control-modal.vue'),
  lightControlModal: () => import('./lights/light-control-modal.vue'),
}
