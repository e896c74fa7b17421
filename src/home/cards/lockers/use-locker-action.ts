import type { HomeCard } from '../../../base/records/cards'
import type { Id } from '../../../base/records/common'
import { t } from '../../../base/translator'
import { useCardAction } from '../../../kit/cards/use-card-action'
import { showErrorToast } from '../../../kit/toasts/error-toast'
import { findProblem, isDeclined, LOCKER_ACTIONS } from './locker'
import { texts } from './texts'

const ERROR_TOAST = 'lockerCardReserveError'

interface LockerIds {
  lockerBankId: Id
  lockerGroupId?: Id
  lockerId?: Id
}

/** Sends one kind of locker action and reports its failures to the user. */
export function useLockerAction(card: () => HomeCard, name: keyof typeof LOCKER_ACTIONS) {
  const { send, refresh, isBusy } = useCardAction(card, {
    isDeclined,
    onDeclined(reply) {
      if (!findProblem(reply)) showErrorToast(ERROR_TOAST, t(texts.lockerInactive))
    },
    onError(status) {
      if (status === 400 && name === 'RESERVE')
        return showErrorToast(ERROR_TOAST, t(texts.reserveLockerErrorDescription))
      // The card is probably out of date: the locker may have been released on another device.
      if (status === 400) void refresh()
      showErrorToast(ERROR_TOAST)
    },
  })
  return {
    send: (ids: LockerIds) => send({ lockers_card_input: { action: LOCKER_ACTIONS[name], ...ids } }),
    refresh,
    isBusy,
  }
}
