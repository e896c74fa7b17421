import type { Component } from 'vue'
import type { HomeCard } from '../../base/records/cards'
import { t } from '../../base/translator'
import { useCards } from '../../data/cards/cards-store'
import { builtInCards } from './built-in-cards'
import { findKindByComponent, kindOf } from './home-card-kinds'

interface Tile {
  key: string
  order: number
  component: Component
  /** Undefined for built-in cards, which have no server data. */
  card?: HomeCard
  label?: string | undefined
}

/** Cards of some kinds have a title or a name in their content. */
function ownLabel({ content, name }: HomeCard): string | undefined {
  if (typeof content === 'string') return name || undefined
  const { title, name: ownName } = (content ?? {}) as { title?: string; name?: string }
  return title || ownName || undefined
}

/** A card of an unlisted kind is shown only if it names a known component. */
function toTile(card: HomeCard): Tile | undefined {
  const tile = { key: `${card.id}-${card.name}`, order: card.order, label: ownLabel(card) }
  const kind = kindOf(card) ?? findKindByComponent(card.componentName)
  // Some buildings empty an HTML card instead of removing it.
  if (kind?.componentName === 'html-card' && !card.content) return undefined
  if (kind) return { ...tile, component: kind.component, card, label: tile.label ?? t(kind.label) }
  const component = builtInCards.find(({ componentName }) => componentName === card.componentName)?.component
  return component && { ...tile, component }
}

/**
 * Moves the loading placeholder in front of the building's cards that have already loaded, because the cards that are
 * still loading may sort anywhere among them.
 */
export function withPlaceholderFirst(tiles: Tile[]): Tile[] {
  const placeholder = tiles.find(({ key }) => key === 'placeholderCard')
  const firstOfBuilding = tiles.find(({ card }) => card)
  if (!placeholder || !firstOfBuilding) return tiles
  return tiles
    .filter(tile => tile !== placeholder)
    .flatMap(tile => (tile === firstOfBuilding ? [placeholder, tile] : tile))
}

/** The renderable cards, sorted by `order`. On a tie, built-in cards come first. */
export function sortedTiles(): Tile[] {
  const own = builtInCards.flatMap(({ id, order, component, isShown }) =>
    isShown() ? [{ key: id, order, component }] : [],
  )
  const ofBuilding = useCards().all.flatMap(card => toTile(card) ?? [])
  return [...own, ...ofBuilding].sort((a, b) => a.order - b.order)
}
