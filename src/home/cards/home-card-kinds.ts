import { defineAsyncComponent, type Component } from 'vue'
import type { HomeCard } from '../../base/records/cards'
import { texts } from '../texts'
import PlaceholderCard from './placeholder-card.vue'

interface CardKind {
  component: Component
  /** The fallback label for a card without a name. */
  name: string
}

const lazy = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader, loadingComponent: PlaceholderCard })

/** Nearly every building has HTML cards, so their chunk is preloaded while the cards request is in flight. */
const loadHtmlCard = () => import('./html-card/html-card.vue')
loadHtmlCard().catch(() => {})

/** The component for each kind of building card. Cards of unlisted kinds are not shown. */
const homeCardKinds: Partial<Record<HomeCard['kind'], CardKind>> = {
  html: { component: lazy(loadHtmlCard), name: texts.htmlCard },
}

export function kindOf({ template_kind, kind }: HomeCard): CardKind | undefined {
  const key = template_kind || kind
  return Object.hasOwn(homeCardKinds, key) ? homeCardKinds[key] : undefined
}
