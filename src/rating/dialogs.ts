import type { Dialogs } from '../kit/modals/priorities'

export const dialogs: Dialogs = {
  rateExperienceModal: () => import('./rate-experience-modal.vue'),
  starRatingModal: () => import('./star-rating-modal.vue'),
}
