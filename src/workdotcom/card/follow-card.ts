import { fallback } from 'valibot'
import { effectScope, watch, type EffectScope } from 'vue'
import { useEvent } from '../../base/events'
import { flag, parseReply } from '../../base/parse-reply'
import type { HomeCard } from '../../base/records/cards'
import type { Id } from '../../base/records/common'
import { useCards } from '../../data/cards/cards-store'
import { useWorkdotcomSignIn } from '../../data/workdotcom/sign-in-store'
import { recordOf, text } from '../../kit/cards/card-content'
import { useWorkdotcom } from '../workdotcom-store'

const contentSchema = recordOf({ loggedIn: fallback(flag, false), loginUrl: text })
export const readContent = (card: HomeCard) => parseReply(contentSchema, card.content)

let scope: EffectScope | undefined

/**
 * Keeps the Work.com stores in step with the sign-in that the home card's record reports. This outlives the card's
 * component, which is not mounted on the Work.com pages. A new call replaces the previous one and restarts the poll.
 */
export function followWorkdotcomCard(cardId: Id, onSignedOut: () => void) {
  const cards = useCards()
  const workdotcom = useWorkdotcom()

  function recordedSignIn() {
    const card = cards.all.find(({ id }) => id === cardId)
    return card && readContent(card).loggedIn
  }

  function setLoggedIn(loggedIn: boolean | undefined) {
    // Without the card's record the sign-in state is unknown, so the stores stay as they are.
    if (loggedIn === undefined) return
    useWorkdotcomSignIn().loggedIn = loggedIn
    if (loggedIn) return workdotcom.startPolling()
    workdotcom.reset()
    onSignedOut()
  }

  scope?.stop()
  scope = effectScope(true)
  scope.run(() => {
    watch(recordedSignIn, setLoggedIn, { immediate: true })
    useEvent('workdotcom.refreshCard', () => void cards.refreshSdkCardContent({ cardId }))
  })
}
