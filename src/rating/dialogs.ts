/*
 * Maps two rating dialogs to components that load on demand, and types the data and boolean result
 * of the first.
 */
import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface DialogContracts {
    /** The result is true for "Try again". */
    rateExperienceModal: DialogContract<{ outcome: 'sent' | 'network-error' | 'error' }, boolean>
  }
}

export const dialogs: Dialogs = {
  rateExperienceModal: () => import('./rate-experience-modal.vue'),
  starRatingModal: () => import('./star-rating-modal.vue'),
}
