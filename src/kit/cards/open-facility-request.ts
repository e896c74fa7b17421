import type { HomeCard } from '../../base/records/cards'
import { openDialog } from '../modals/open-dialog'

declare module '../modals/priorities' {
  interface QueuedModals {
    'work-request-card-modal': { card: HomeCard }
  }
}

/** Opens the form of a facility request card. Only its own buttons close it, so that no input is lost by accident. */
export function openFacilityRequest(card: HomeCard) {
  void openDialog(
    'work-request-card-modal',
    { card },
    {
      display: 'takeover-at-mobile',
      dialogClass: 'work-request-desktop-modal',
      preventClose: true,
      closeWithPage: true,
    },
  )
}
