import { modalizer } from '../kit/modals/modalizer'
import type { Dialogs, ModalName } from '../kit/modals/priorities'

export const dialogs = {
  conflictPreventionModal: () => import('./requests/conflict-prevention-modal.vue'),
  cancelRequestModal: () => import('./requests/cancel-request-modal.vue'),
  learningModal: () => import('./learning/learning-modal.vue'),
  airStatusModal: () => import('./zone/air-status-modal.vue'),
  warningModal: () => import('./zone/warning-modal.vue'),
  sceneControlModal: () => import('./lights/scene-control-modal.vue'),
  lightControlModal: () => import('./lights/light-control-modal.vue'),
} satisfies Dialogs

/** What they ask or tell is about the page: whoever goes back by the browser's button leaves them too. */
export function closeDialogs() {
  const open = (Object.keys(dialogs) as ModalName[]).map(modalizer).filter(({ isWanted }) => isWanted)
  for (const dialog of open) dialog.close()
}
