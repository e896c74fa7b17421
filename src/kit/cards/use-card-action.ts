import { nextTick } from 'vue'
import { statusOf } from '../../base/http'
import type { HomeCard } from '../../base/records/cards'
import { findOutcome, responseOf, type Outcome } from '../../base/request-outcome'
import { useCards } from '../../data/cards/cards-store'
import { showErrorToast, showUnknownOutcomeToast } from '../toasts/error-toast'
import { usePendingAction } from '../use-action'

/** In ms. Without a limit, a dead connection would keep the card busy forever. */
export const CARD_ACTION_TIMEOUT = 25_000
/** In ms. For the refetch that shows whether an action without response was carried out. */
const CHECK_TIMEOUT = 10_000

interface CardActionOptions {
  /** Recognizes a successful response in which the card's own service declines the action. */
  isDeclined?: (reply: HomeCard) => boolean
  onDeclined?: (reply: HomeCard) => void
  /** Undoing something that is already gone counts as done. */
  isCancellation?: boolean
  /** The user can simply select again, so that an unknown outcome counts as a failure. */
  isSelection?: boolean
  /** Reports a failed request; by default with a generic toast. `status` is 0 if there was no response. */
  onError?: (status: number, outcome: Outcome) => void
}

/** `errorId` names the toast of a failure in analytics. */
export const reportOutcome = (outcome: Outcome, errorId?: string) =>
  outcome === 'unknown' ? showUnknownOutcomeToast() : showErrorToast(errorId)

/** See `findOutcome`. */
type IsDone = (card: HomeCard) => boolean | undefined

/** Sends a card's actions to the server, one at a time. The response replaces the card. */
export function useCardAction(card: () => HomeCard, options: CardActionOptions = {}) {
  const { isDeclined, onDeclined, isCancellation, isSelection } = options
  const { onError = (_, outcome) => reportOutcome(outcome) } = options
  const cards = useCards()
  const { isPending: isBusy, run } = usePendingAction()

  const address = () => ({ cardId: card().id, cardEndpoint: card().endpoint })
  const refresh = () => cards.refreshSdkCardContent(address())

  async function update(cardData: object, isDone?: IsDone): Promise<HomeCard | undefined> {
    try {
      const reply = await cards.updateSdkCardContentWithEndpoint({
        ...address(),
        cardData,
        timeout: CARD_ACTION_TIMEOUT,
      })
      await nextTick()
      if (!isDeclined?.(reply)) return reply
      onDeclined?.(reply)
    } catch (error) {
      if (!isDone) {
        onError(statusOf(error), 'failed')
        return undefined
      }
      let current: HomeCard | undefined
      const outcome = await findOutcome(responseOf(error), {
        isCancellation,
        async isDone() {
          current = await cards.refreshSdkCardContent({ ...address(), timeout: CHECK_TIMEOUT })
          await nextTick()
          return current && isDone(current)
        },
      })
      if (outcome === 'done') return current
      onError(statusOf(error), isSelection ? 'failed' : outcome)
    }
    return undefined
  }

  /**
   * Resolves with the updated card, once that is rendered. Resolves with undefined if the action failed, was declined,
   * or was ignored because another is in flight. Never rejects.
   *
   * Without a response, the refetched card is passed to `isDone`, which tells whether it shows the action's result. An
   * action without `isDone` counts as failed then.
   */
  const send = (cardData: object, isDone?: IsDone) => run(() => update(cardData, isDone))

  return { send, refresh, isBusy }
}
