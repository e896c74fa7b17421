/*
 * Registers the home page's dialogs: the module declaration gives their names typed props and
 * results, and `dialogs` maps names to components. A name must be spelled the same in both places.
 */
import type { HomeCard } from '../base/records/cards'
import type { Dialogs } from '../kit/modals/priorities'
import type { Meeting } from './cards/meetings/meeting'
import type { MeetingActions } from './cards/meetings/use-meeting-actions'

/**
 * The literal `true` makes every opener pass the flag, by which a component shared between the
 * home page and a dialog knows to show all rows.
 */
interface ExpandedCard {
  card: HomeCard
  isExpanded: true
}

/**
 * Merges these entries into the interfaces of the priorities module, so the path must resolve to
 * that module.
 */
declare module '../kit/modals/priorities' {
  interface DialogContracts {
    findCoworkersModal: DialogContract
    /** The result is true for "Release locker". */
    lockerCardModal: DialogContract<Record<string, never>, boolean>
  }
  interface QueuedModals {
    'meetings-card-modal': { meetings: readonly Meeting[]; actions: MeetingActions }
    'transit-card': ExpandedCard
    'transit-legacy-card': ExpandedCard
    'table-generic-card': ExpandedCard
    'table-menu-card': ExpandedCard & { initialRestaurantName?: string; initialDateText?: string }
    'parking-card-modal': { card: HomeCard }
  }
}

/**
 * Each value is a function, so a dialog's code is imported only when that function is called.
 */
export const dialogs: Dialogs = {
  findCoworkersModal: () => import('./cards/coworkers/find-coworkers-modal.vue'),
  'meetings-card-modal': () => import('./cards/meetings/meetings-card-modal.vue'),
  lockerCardModal: () => import('./cards/lockers/locker-card-modal.vue'),
  'transit-card': () => import('./cards/transit/transit-card.vue'),
  'transit-legacy-card': () => import('./cards/transit/transit-legacy-card.vue'),
  'table-generic-card': () => import('./cards/table/table-generic-card.vue'),
  'table-menu-card': () => import('./cards/menu/table-menu-card.vue'),
  'work-request-card-modal': () => import('./work-requests/form/work-request-card-modal.vue'),
  'parking-card-modal': () => import('./cards/parking/parking-card-modal.vue'),
}
