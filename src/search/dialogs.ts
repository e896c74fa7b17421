/*
 * Ties two date dialogs of the search header to the modal system: the initial days passed to them,
 * which may be null, and components imported on demand.
 */
import type { Day } from '../base/records/common'
import type { Dialogs } from '../kit/modals/priorities'

declare module '../kit/modals/priorities' {
  interface QueuedModals {
    'search-header-datepicker': { initialStart: Day | null; initialEnd: Day | null }
    'search-header-neighborhoods-modal': { initialDate: Day | null }
  }
}

export const dialogs: Dialogs = {
  'search-header-datepicker': () => import('./filters/dates/search-header-datepicker.vue'),
  'search-header-neighborhoods-modal': () => import('./filters/dates/search-header-neighborhoods-modal.vue'),
}
