import type { PlaceStatus } from '../../data/availability/place-status'

/** What the action rules know about the open place and the user. */
export interface ActionFacts {
  desk?: { isBookable: boolean; status: PlaceStatus | undefined; isOutsideBookingHours: boolean } | undefined
  room?: { isBookable: boolean; workOrderEnabled: boolean } | undefined
  hasAirZone: boolean
  hasLightZone: boolean
  /** The place lies in a zone and the data stream, which stores favourites, is switched on. */
  canSave: boolean
  isFavorite: boolean
  myWorkspaceEnabled: boolean
  /** The user has a saved workspace, or a desk booking in progress. */
  hasWorkspace: boolean
  /** The saved workspace is this place. */
  isMyDesk: boolean
  /** In days. */
  deskAdvanceBookingPeriod: number
  /** The desk form has a day to choose. */
  hasDeskDay: boolean
  /** The map shows a later day than today. */
  isLaterDay: boolean
  /** The building has, or may have, a facility request card that has not been fetched yet. */
  isFacilityRequestCardPending: boolean
}

/** The place's actions, in display order. */
export function getPopupActions(facts: ActionFacts) {
  const { desk, room, canSave, isFavorite, hasWorkspace, isMyDesk, isLaterDay } = facts
  const booksAhead = facts.deskAdvanceBookingPeriod > 1
  const isBookable = (booksAhead && desk?.isBookable) || desk?.status === 'free'
  const canBookDesk = (isBookable && facts.hasDeskDay) || desk?.status === 'reserved'
  const canBeWorkspace = canSave && facts.myWorkspaceEnabled && !desk?.isBookable
  const canRemoveWorkspace = canBeWorkspace && isMyDesk

  const action = <Name extends string>(name: Name, isShown: boolean | undefined, isDisabled = false) =>
    isShown ? [{ name, isDisabled }] : []
  return [
    ...action('bookDesk', canBookDesk, !booksAhead && desk?.isOutsideBookingHours),
    ...action('saveAsMyDesk', canBeWorkspace && !hasWorkspace),
    ...action('updateAsMyDesk', canBeWorkspace && hasWorkspace && !isMyDesk),
    ...action('removeAsMyDesk', canRemoveWorkspace),
    ...action('bookRoom', room?.isBookable && !canBookDesk),
    ...action('workRequest', room?.workOrderEnabled, isLaterDay || facts.isFacilityRequestCardPending),
    ...action('temperature', facts.hasAirZone, isLaterDay),
    ...action('lighting', facts.hasLightZone, isLaterDay),
    ...action('saveAsFavorite', canSave && !isFavorite),
    ...action('removeFavorite', canSave && isFavorite && !canRemoveWorkspace),
  ]
}

export type PopupActionName = ReturnType<typeof getPopupActions>[number]['name']
