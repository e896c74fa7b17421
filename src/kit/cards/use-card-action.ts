import { nextTick } from 'vue'
import { statusOf } from '../../base/http'
import type { HomeCard } from '../../base/records/cards'
import { useCards } from '../../data/cards/cards-store'
import { showErrorToast } from '../toasts/error-toast'
import { usePendingAction } from '../use-action'

/** In ms. Without a limit, a dead connection would keep the card busy forever. */
export const CARD_ACTION_TIMEOUT = 25_000

interface CardActionOptions {
  /** Recognizes a successful response in which the card's own service declines the action. */
  isDeclined?: (reply: HomeCard) => boolean
  onDeclined?: (reply: HomeCard) => void
  /** Reports a failed request; by default with the generic toast. `status` is 0 if there was no response. */
  onError?: (status: number) => void
}

/** Sends a card's actions to the server, one at a time. The response replaces the card. */
export function useCardAction(card: () => HomeCard, options: CardActionOptions = {}) {
  const { isDeclined, onDeclined, onError = () => showErrorToast() } = options
  const cards = useCards()
  const { isPending: isBusy, run } = usePendingAction()

  const address = () => ({ cardId: card().id, cardEndpoint: card().endpoint })
  const refresh = () => cards.refreshSdkCardContent(address())

  async function update(cardData: object): Promise<HomeCard | undefined> {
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
      const status = statusOf(error)
      // Without a response, the server may still have carried out the action.
      if (!status) void refresh()
      onError(status)
    }
    return undefined
  }

  /**
   * Resolves with the updated card, once that is rendered. Resolves with undefined if the action failed, was declined,
   * or was ignored because another is in flight. Never rejects.
   */
  const send = (cardData: object) => run(() => update(cardData))

  return { send, refresh, isBusy }
}
