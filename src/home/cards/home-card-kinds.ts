import { defineAsyncComponent, type Component } from 'vue'
import type { HomeCard } from '../../base/records/cards'
import { texts } from '../texts'
import PlaceholderCard from './placeholder-card.vue'

interface CardKind {
  component: Component
  /** For a card that has no name of its own. */
  name: string
}

const lazy = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader, loadingComponent: PlaceholderCard })

/** Nearly every building has some: their code comes while the server is still asked for them. */
const loadHtmlCard = () => import('./html-card/html-card.vue')
loadHtmlCard().catch(() => {})

/** What draws the cards of the building. A kind that is not here is not shown. */
const homeCardKinds: Partial<Record<HomeCard['kind'], CardKind>> = {
  html: { component: lazy(loadHtmlCard), name: texts.htmlCard },
}

export function kindOf({ template_kind, kind }: HomeCard): CardKind | undefined {
  const word = template_kind || kind
  return Object.hasOwn(homeCardKinds, word) ? homeCardKinds[word] : undefined
}
