import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { HomeCard } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { deepMerge } from '../middleware/stubbed-replies'
import { throwHttpError } from '../middleware/error-response'
import { escapeMarkup, showPage } from '../pages/simple-page'
import type { World } from '../world'
import type { CardSource, Viewer } from './card'
import { decks } from './decks'
import { htmlCards } from './html-cards'

interface OfCard {
  Params: { cardId: Id }
}

/** Test overrides by card id. A null value removes the card. */
const createChanges = () => new Map<Id, Record<string, unknown> | null>()

/** Body size limit in bytes, large enough for five photos. */
const BODY_LIMIT = 20 * 1024 * 1024

/** The cards that a building adds to the home page. */
export function cards(app: FastifyInstance, world: World) {
  const viewerOf = ({ session: { user }, headers }: FastifyRequest): Viewer => ({
    world,
    user,
    origin: `http://${headers.host}`,
  })
  const exists = ({ id }: { id: Id }) => world.of(createChanges).get(id) !== null
  const withChange = (card: HomeCard) => deepMerge(world.of(createChanges).get(card.id) ?? {}, card) as HomeCard
  const deckOf = ({ user }: Viewer) => (decks[user.buildingId ?? ''] ?? []).filter(exists)
  const find = (viewer: Viewer, cardId: Id): CardSource =>
    deckOf(viewer).find(({ id }) => id === cardId) ?? throwHttpError(404, 'no such card')
  /** Adds `template_kind`, which the app uses to find the work request card, and `endpoint`. */
  const toReply = (card: HomeCard) => ({ ...withChange(card), template_kind: card.kind, endpoint: 'cards' })

  /** The list gives a numeric id as a number, and the card itself as text. */
  const listedId = (id: Id) => (/^\d+$/.test(id) ? Number(id) : id)

  app.get('/v1/me/cards', ({ session: { user } }) =>
    user.buildingId === 'b-hq' ? htmlCards.filter(exists).map(withChange) : [],
  )

  app.get('/v1/cards', request => {
    const viewer = viewerOf(request)
    const deck = deckOf(viewer).map(source => source.read(viewer))
    return { cards: deck.map(({ id, kind }) => ({ id: listedId(id), endpoint: 'cards', template_kind: kind })) }
  })

  app.get<OfCard>('/v1/cards/:cardId', request => {
    const viewer = viewerOf(request)
    return toReply(find(viewer, request.params.cardId).read(viewer))
  })

  app.patch<OfCard>('/v1/cards/:cardId', { bodyLimit: BODY_LIMIT }, request => {
    const viewer = viewerOf(request)
    const { id, read, change } = find(viewer, request.params.cardId)
    if (!change) throwHttpError(405, 'nothing to change on this card')
    // An override that reports an error of the card's service also stops the action.
    const { responseStatusCode, responseStatusMessage } = world.of(createChanges).get(id) ?? {}
    if (responseStatusCode || responseStatusMessage) return toReply(read(viewer))
    return toReply(change(viewer, fieldsOf(request.body)))
  })

  app.get<{ Querystring: { q?: string } }>('/assistant', { config: { open: true } }, ({ query }, reply) =>
    showPage(reply, 'Assistant', `<p>You asked: ${escapeMarkup(String(query.q ?? ''))}</p>`),
  )

  return {
    /** Sets the override that is merged into a card, replacing any earlier one. Null removes the card. */
    card(cardId: Id, change: Record<string, unknown> | null): void {
      world.of(createChanges).set(cardId, change)
    },
  }
}
