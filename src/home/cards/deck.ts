import type { Component } from 'vue'
import type { HomeCard } from '../../base/records/cards'
import { t } from '../../base/translator'
import { useCards } from '../../data/cards/cards-store'
import { builtInCards } from './built-in-cards'
import { kindOf } from './home-card-kinds'

interface Tile {
  key: string
  order: number
  component: Component
  /** Missing for built-in cards. */
  card?: HomeCard
  label?: string
}

/** Cards of some kinds have a title or a name in their content. */
function labelOf({ content, name }: HomeCard, kindName: string): string {
  if (typeof content === 'string') return name || t(kindName)
  const { title, name: ownName } = (content ?? {}) as { title?: string; name?: string }
  return title || ownName || t(kindName)
}

/** The renderable cards, sorted by `order`. On a tie, built-in cards come first. */
export function sortedTiles(): Tile[] {
  const own = builtInCards.flatMap(({ id, order, component, isShown }) =>
    component && isShown() ? [{ key: id, order, component }] : [],
  )
  const ofBuilding = useCards().all.flatMap(card => {
    const kind = kindOf(card)
    // Some buildings empty a card instead of removing it.
    if (!kind || card.content === '') return []
    const { id, name, order } = card
    return [{ key: `${id}-${name}`, order, component: kind.component, card, label: labelOf(card, kind.name) }]
  })
  return [...own, ...ofBuilding].sort((a, b) => a.order - b.order)
}
