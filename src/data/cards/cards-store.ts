import { defineStore } from 'pinia'
import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { firstPageLoaded, isFirstPageLoading } from '../../base/first-page'
import { createRequestGuard } from '../../base/request-guard'
import type { HomeCard } from '../../base/records/cards'
import type { Id } from '../../base/records/common'
import { createCardRefreshes } from './card-refreshes'
import { cardsApi, type SdkCardRef } from './cards-api'

interface CardAddress {
  cardId: Id
  cardEndpoint?: string | undefined
  /** In ms. By default an update has no limit, and a refresh the usual one. */
  timeout?: number
}
interface CardUpdate extends CardAddress {
  cardData: object
  /** For a server whose response holds only a part of the content: the card keeps the rest. */
  keepsContent?: boolean
}
const toRef = ({ cardId: id, cardEndpoint: endpoint }: CardAddress): SdkCardRef => ({ id, endpoint })

/** The new card, with the old one's content members where the new one lacks them. */
const withContentOf = (old: HomeCard | undefined, card: HomeCard) =>
  ({ ...card, content: Object.assign({}, old?.content, card.content) }) as HomeCard

/** Seconds until a card that failed to load is retried. */
const RETRY = 60

/** The cards that the user's building adds to the home page. */
export const useCards = defineStore('cards', () => {
  const htmlCards = shallowRef<readonly HomeCard[]>([])
  /** By `String(id)`, because the list of cards and the cards themselves may give the same id as number and text. */
  const sdkCards = shallowReactive(new Map<string, HomeCard>())
  const fetchedSdkCardIds = shallowRef<readonly SdkCardRef[]>([])
  /** True once the request for the card ids has succeeded or failed. */
  const hasFetchedSDKCardsIds = ref(false)
  /** True while the building's first cards are loading. */
  const showPlaceholderCard = ref(true)

  let building: Id | undefined
  /** List requests that failed. They are retried on the next `enterBuilding` call for the same building. */
  const failed = new Set<() => Promise<void>>()
  const beginRequest = createRequestGuard()
  const refreshes = createCardRefreshes(({ id, endpoint }) =>
    refreshSdkCardContent({ cardId: id, cardEndpoint: endpoint }),
  )
  /** The result of each card's last update. */
  const updated = new Map<string, HomeCard>()

  function put(card: HomeCard) {
    sdkCards.set(String(card.id), card)
    refreshes.adapt(card)
  }

  async function load(ref: SdkCardRef, isWanted: () => boolean, timeout?: number): Promise<HomeCard | undefined> {
    const before = updated.get(String(ref.id))
    const card = await cardsApi.fetch(ref, timeout).catch(() => undefined)
    // A response to a request sent before the last update is stale.
    if (card && isWanted() && updated.get(String(ref.id)) === before) put(card)
    return card
  }

  /** Starts polling a card as soon as its own request has finished, so that a slow card does not delay the others. */
  async function loadAndPoll(ref: SdkCardRef, isWanted: () => boolean) {
    const card = await load(ref, isWanted)
    if (!isWanted()) return
    // Removes a card that failed to load, because its old content belongs to the user's previous location.
    if (!card) sdkCards.delete(String(ref.id))
    refreshes.start(sdkCards.get(String(ref.id)) ?? { ...ref, refresh_time: RETRY })
  }

  /** Refetches all SDK cards. The current ones stay visible until the responses arrive. */
  async function getSdkCards(): Promise<void> {
    if (!building) return
    const isNewest = beginRequest()
    const refs = await cardsApi.fetchIds().catch(() => null)
    if (!isNewest()) return
    hasFetchedSDKCardsIds.value = true
    refreshes.stop()
    for (const id of sdkCards.keys()) if (!refs?.some(ref => String(ref.id) === id)) sdkCards.delete(id)
    if (refs) {
      fetchedSdkCardIds.value = refs
      if (isFirstPageLoading.value) await firstPageLoaded()
      if (!isNewest()) return
      await Promise.all(refs.map(ref => loadAndPoll(ref, isNewest)))
      if (!isNewest()) return
    } else failed.add(getSdkCards)
    showPlaceholderCard.value = false
  }

  async function getHtmlCards(): Promise<void> {
    const requestedBuilding = building
    if (isFirstPageLoading.value) await firstPageLoaded()
    if (building !== requestedBuilding) return
    const cards = await cardsApi.fetchHtmlCards().catch(() => null)
    if (building !== requestedBuilding) return
    htmlCards.value = cards ?? []
    if (!cards) failed.add(getHtmlCards)
  }

  /** `id` is empty if the user is not in a building. */
  function enterBuilding(id: Id) {
    const missing = [...failed]
    failed.clear()
    if (building === id) return missing.forEach(retry => void retry())
    building = id
    beginRequest()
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

  /** Refetches one card. On failure the card stays unchanged and the result is undefined. */
  function refreshSdkCardContent(address: CardAddress): Promise<HomeCard | undefined> {
    const requestedBuilding = building
    return load(toRef(address), () => building === requestedBuilding, address.timeout)
  }

  /** Submits a card action. On an error response it rejects and leaves the card unchanged. */
  async function updateSdkCardContentWithEndpoint({ cardData, timeout, keepsContent, ...address }: CardUpdate) {
    const requestedBuilding = building
    const card = await cardsApi.update(toRef(address), cardData, timeout)
    if (building === requestedBuilding) {
      const key = String(card.id)
      updated.set(key, card)
      put(keepsContent ? withContentOf(sdkCards.get(key), card) : card)
    }
    return card
  }

  const all = computed(() => [...htmlCards.value, ...sdkCards.values()])
  /** True if the building takes work requests through a card's form instead of the work request page. */
  const hasFacilityRequestCard = computed(() =>
    fetchedSdkCardIds.value.some(({ template_kind }) => template_kind === 'WORK_ORDER'),
  )
  /** Undefined until the card's content has been fetched. */
  const facilityRequestCard = computed(() => all.value.find(card => (card.template_kind || card.kind) === 'WORK_ORDER'))

  return {
    all,
    hasFacilityRequestCard,
    facilityRequestCard,
    fetchedSdkCardIds,
    hasFetchedSDKCardsIds,
    showPlaceholderCard,
    enterBuilding,
    getSdkCards,
    refreshSdkCardContent,
    updateSdkCardContentWithEndpoint,
  }
})
