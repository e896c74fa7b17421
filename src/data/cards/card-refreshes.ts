import { Poller } from '../../base/poller'
import type { HomeCard } from '../../base/records/cards'
import type { Ms } from '../../base/records/common'
import type { SdkCardRef } from './cards-api'

interface Refresh {
  period: Ms
  poller: Poller
}
type PolledCard = SdkCardRef & Pick<HomeCard, 'refresh_time'>
const periodOf = ({ refresh_time = 0 }: PolledCard): Ms => refresh_time * 1000

/** Polls each card at its own `refresh_time`. */
export function createCardRefreshes(read: (card: PolledCard) => Promise<unknown>) {
  const refreshes = new Map<string, Refresh>()

  return {
    start(card: PolledCard) {
      if (!periodOf(card)) return
      const refresh: Refresh = {
        period: periodOf(card),
        poller: new Poller(
          () => read(card),
          () => refresh.period,
        ),
      }
      refreshes.set(String(card.id), refresh)
      refresh.poller.postpone()
    },
    /**
     * Applies a card's changed `refresh_time`. Can change or stop polling, but does not start it for an unpolled card.
     */
    adapt(card: HomeCard) {
      const refresh = refreshes.get(String(card.id))
      if (!refresh || refresh.period === periodOf(card)) return
      refresh.period = periodOf(card)
      if (refresh.period) refresh.poller.postpone()
      else refresh.poller.stop()
    },
    stop() {
      for (const { poller } of refreshes.values()) poller.stop()
      refreshes.clear()
    },
  }
}
