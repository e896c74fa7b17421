import { fallback, looseObject, number, string } from 'valibot'
import { id, listOf, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { HomeCard } from '../../base/records/cards'
import type { Id } from '../../base/records/common'

/** Names a card of the building; its content is asked for by itself. */
export interface SdkCardRef {
  id: Id
  endpoint?: string | undefined
  template_kind?: string
}

const card = looseObject({ id, name: fallback(string(), ''), order: fallback(number(), 0) })
const cardIds = looseObject({ cards: listOf(looseObject({ id })) })

const address = ({ id, endpoint }: SdkCardRef) =>
  `/v1/${encodeURIComponent(endpoint || 'cards')}/${encodeURIComponent(id)}`

export const cardsApi = {
  async fetchHtmlCards(): Promise<readonly HomeCard[]> {
    return parseReply(listOf(card), await request('json', 'GET', '/v1/me/cards/'))
  },
  async fetchIds(): Promise<readonly SdkCardRef[]> {
    return parseReply<{ cards: SdkCardRef[] }>(cardIds, await request('json', 'GET', '/v1/cards?ids_only=true')).cards
  },
  async fetch(ref: SdkCardRef): Promise<HomeCard> {
    return parseReply(card, await request('json', 'GET', address(ref)))
  },
  /** Does what the card offers; the answer is the whole card as it is then. */
  async update(ref: SdkCardRef, body: object): Promise<HomeCard> {
    return parseReply(card, await request('json', 'PATCH', address(ref), { body }))
  },
}
