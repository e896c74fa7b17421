import type { HomeCard } from '../../../base/records/cards'
import { t } from '../../../base/translator'
import { reportOutcome, useCardAction } from '../../../kit/cards/use-card-action'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import { findProblem, isCarriedOut, isDeclined, LOCKER_ACTIONS, type LockerAction, type LockerIds } from './locker'
import { texts } from './texts'

const ERROR_TOAST = 'lockerCardReserveError'

/** Sends one kind of locker action and reports its failures to the user. */
export function useLockerAction(card: () => HomeCard, name: LockerAction) {
  const { send, refresh, isBusy } = useCardAction(card, {
    isDeclined,
    onDeclined(reply) {
      if (!findProblem(reply)) showErrorToast(ERROR_TOAST, t(texts.lockerInactive))
    },
    isCancellation: name === 'RELEASE',
    isSelection: name === 'SELECT_BANK',
    onError(status, outcome) {
      // The card is probably out of date: the locker may have been booked or released on another device.
      if (status === 400) void refresh()
      if (status === 400 && name === 'RESERVE') showErrorToast(ERROR_TOAST, t(texts.reserveLockerErrorDescription))
      else reportOutcome(outcome, ERROR_TOAST)
    },
  })
  return {
    send: (ids: LockerIds) =>
      send(
        { lockers_card_input: { action: LOCKER_ACTIONS[name], ...ids } },
        name === 'STATUS' ? undefined : card => isCarriedOut(name, ids, card),
      ),
    refresh,
    isBusy,
  }
}
