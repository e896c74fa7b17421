/*
 * Reads the user's and the building's cards from the server and submits card actions, checking
 * replies against loose schemas before callers see them. For building cards, fetchIds supplies the
 * references from which fetch and update derive the address.
 */
import { array, fallback, looseObject, number, string, unknown } from 'valibot'
import { id, listOf, parsePartialReply, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { HomeCard } from '../../base/records/cards'
import type { Id } from '../../base/records/common'

/** A reference to one of the building's cards. The content is fetched separately. */
export interface SdkCardRef {
  id: Id
  endpoint?: string | undefined
  template_kind?: string
}

/**
 * Fields not named here pass through unchecked. A missing or mistyped name becomes empty text and
 * order becomes 0, whereas a bad id has no fallback.
 */
const card = looseObject({ id, name: fallback(string(), ''), order: fallback(number(), 0) })
const cardIds = looseObject({ cards: array(unknown()) })

/**
 * A missing or empty endpoint means "cards", so id 7 alone gives /v1/cards/7.
 */
const address = ({ id, endpoint }: SdkCardRef) =>
  `/v1/${encodeURIComponent(endpoint || 'cards')}/${encodeURIComponent(id)}`

export const cardsApi = {
  async fetchHtmlCards(): Promise<readonly HomeCard[]> {
    // An empty reply such as null counts as a list without cards instead of failing the array
    // check.
    const list = parseReply(array(unknown()), (await request('json', 'GET', '/v1/me/cards/')) || [])
    return parsePartialReply<HomeCard[]>(listOf(card), list)
  },
  async fetchIds(): Promise<readonly SdkCardRef[]> {
    const { cards } = parseReply(cardIds, await request('json', 'GET', '/v1/cards?ids_only=true'))
    return parsePartialReply<SdkCardRef[]>(listOf(looseObject({ id })), cards)
  },
  async fetch(ref: SdkCardRef, timeout?: number): Promise<HomeCard> {
    return parsePartialReply<HomeCard>(card, await request('json', 'GET', address(ref), timeout ? { timeout } : {}))
  },
  /** Submits a card action. The response is the whole updated card. */
  async update(ref: SdkCardRef, body: object, timeout = 0): Promise<HomeCard> {
    return parsePartialReply<HomeCard>(card, await request('json', 'PATCH', address(ref), { body, timeout }))
  },
}
