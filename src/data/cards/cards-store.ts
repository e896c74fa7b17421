import { defineStore } from 'pinia'
import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import type { HomeCard } from '../../base/records/cards'
import type { Id } from '../../base/records/common'
import { createCardRefreshes } from './card-refreshes'
import { cardsApi, type SdkCardRef } from './cards-api'

interface CardAddress {
  cardId: Id
  cardEndpoint?: string | undefined
}
const toRef = ({ cardId: id, cardEndpoint: endpoint }: CardAddress): SdkCardRef => ({ id, endpoint })

/** Seconds until a card that did not come is asked for again. */
const RETRY = 60

/** The cards that the user's building adds to the home page. */
export const useCards = defineStore('cards', () => {
  const htmlCards = shallowRef<readonly HomeCard[]>([])
  const sdkCards = shallowReactive(new Map<Id, HomeCard>())
  const fetchedSdkCardIds = shallowRef<readonly SdkCardRef[]>([])
  /** It is known which cards there are, or that nobody can tell. */
  const hasFetchedSDKCardsIds = ref(false)
  /** The first cards of the building are on their way. */
  const showPlaceholderCard = ref(true)

  let building: Id | undefined
  /** Lists that did not come; the next word of where the user is brings another try. */
  const failed = new Set<() => Promise<void>>()
  const newRun = createRequestGuard()
  const refreshes = createCardRefreshes(({ id, endpoint }) =>
    refreshSdkCardContent({ cardId: id, cardEndpoint: endpoint }),
  )
  /** How each card came out of its last update. */
  const updated = new Map<Id, HomeCard>()

  function put(card: HomeCard) {
    sdkCards.set(card.id, card)
    refreshes.adapt(card)
  }

  async function load(ref: SdkCardRef, isWanted: () => boolean): Promise<HomeCard | undefined> {
    const before = updated.get(ref.id)
    const card = await cardsApi.fetch(ref).catch(() => undefined)
    // An answer from before the last update is out of date.
    if (card && isWanted() && updated.get(ref.id) === before) put(card)
    return card
  }

  /** Reads them all anew; what is there stays until the answers come. */
  async function getSdkCards(): Promise<void> {
    if (!building) return
    const isNewest = newRun()
    const refs = await cardsApi.fetchIds().catch(() => null)
    if (!isNewest()) return
    hasFetchedSDKCardsIds.value = true
    if (refs) {
      fetchedSdkCardIds.value = refs
      refreshes.stop()
      for (const id of sdkCards.keys()) if (!refs.some(ref => ref.id === id)) sdkCards.delete(id)
      await Promise.all(refs.map(ref => load(ref, isNewest)))
      if (!isNewest()) return
      for (const ref of refs) refreshes.start(sdkCards.get(ref.id) ?? { ...ref, refresh_time: RETRY })
    } else failed.add(getSdkCards)
    showPlaceholderCard.value = false
  }

  async function getHtmlCards(): Promise<void> {
    const asked = building
    const cards = await cardsApi.fetchHtmlCards().catch(() => null)
    if (building !== asked) return
    htmlCards.value = cards ?? []
    if (!cards) failed.add(getHtmlCards)
  }

  /** An empty id: the user is in no building. */
  function enterBuilding(id: Id) {
    const missing = [...failed]
    failed.clear()
    if (building === id) return missing.forEach(ask => void ask())
    building = id
    newRun()
    refreshes.stop()
    sdkCards.clear()
    updated.clear()
    fetchedSdkCardIds.value = []
    hasFetchedSDKCardsIds.value = false
    showPlaceholderCard.value = id !== ''
    if (!id) return
    void getSdkCards()
    void getHtmlCards()
  }

  /** Reads one card anew; nothing comes of it when that fails. */
  function refreshSdkCardContent(address: CardAddress): Promise<HomeCard | undefined> {
    const asked = building
    return load(toRef(address), () => building === asked)
  }

  /** Does what a card offers. Rejects when the server does not take it; the card is as it was then. */
  async function updateSdkCardContentWithEndpoint({ cardData, ...address }: CardAddress & { cardData: object }) {
    const asked = building
    const card = await cardsApi.update(toRef(address), cardData)
    if (building === asked) {
      updated.set(card.id, card)
      put(card)
    }
    return card
  }

  const all = computed(() => [...htmlCards.value, ...sdkCards.values()])
  return {
    all,
    fetchedSdkCardIds,
    hasFetchedSDKCardsIds,
    showPlaceholderCard,
    enterBuilding,
    getSdkCards,
    refreshSdkCardContent,
    updateSdkCardContentWithEndpoint,
  }
})
