import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { HomeCard } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { lay } from '../middleware/stubbed-replies'
import { refuse } from '../middleware/error-response'
import type { World } from '../world'
import type { CardSource, Viewer } from './card'
import { decks } from './decks'
import { htmlCards } from './html-cards'

interface OfCard {
  Params: { cardId: Id }
}

/** What a test lays over a card; null: the card is gone. */
const createChanges = () => new Map<Id, Record<string, unknown> | null>()

/** Five photos, as the app sends them. */
const PHOTOS = 20 * 1024 * 1024

/** The cards that a building adds to the home page. */
export function cards(app: FastifyInstance, world: World) {
  const viewerOf = ({ session: { user }, headers }: FastifyRequest): Viewer => ({
    world,
    user,
    origin: `http://${headers.host}`,
  })
  const isThere = ({ id }: { id: Id }) => world.of(createChanges).get(id) !== null
  const withChange = (card: HomeCard) => lay(world.of(createChanges).get(card.id) ?? {}, card) as HomeCard
  const deckOf = ({ user }: Viewer) => (decks[user.buildingId ?? ''] ?? []).filter(isThere)
  const find = (viewer: Viewer, cardId: Id): CardSource =>
    deckOf(viewer).find(({ id }) => id === cardId) ?? refuse(404, 'no such card')
  /** The app finds the card for work requests by its template. */
  const toReply = (card: HomeCard) => ({ ...withChange(card), template_kind: card.kind, endpoint: 'cards' })

  app.get('/v1/me/cards', ({ session: { user } }) =>
    user.buildingId === 'b-hq' ? htmlCards.filter(isThere).map(withChange) : [],
  )

  app.get('/v1/cards', request => {
    const viewer = viewerOf(request)
    const deck = deckOf(viewer).map(source => source.read(viewer))
    return { cards: deck.map(({ id, kind }) => ({ id, endpoint: 'cards', template_kind: kind })) }
  })

  app.get<OfCard>('/v1/cards/:cardId', request => {
    const viewer = viewerOf(request)
    return toReply(find(viewer, request.params.cardId).read(viewer))
  })

  app.patch<OfCard>('/v1/cards/:cardId', { bodyLimit: PHOTOS }, request => {
    const viewer = viewerOf(request)
    const { change } = find(viewer, request.params.cardId)
    if (!change) refuse(405, 'nothing to change on this card')
    return toReply(change(viewer, fieldsOf(request.body)))
  })

  return {
    /** Lays something over a card in place of what was laid before; null removes the card. */
    card(cardId: Id, change: Record<string, unknown> | null): void {
      world.of(createChanges).set(cardId, change)
    },
  }
}
