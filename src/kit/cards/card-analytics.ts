import { trackEvent, type Properties } from '../../base/analytics'
import type { HomeCard } from '../../base/records/cards'

export const cardProperties = ({ name, id, order }: HomeCard): Properties => ({
  'Card Name': name,
  'Card ID': id,
  'Card Order': order,
})

/** Tracks a click on a server card's link or button, with the properties that identify the card. */
export function trackCardClick(card: HomeCard, properties: Properties) {
  trackEvent('Custom Card Link Click', { ...cardProperties(card), Type: 'Dynamic', ...properties })
}

/** Tracks a click for the cards that report only a button's name. The property is spelled differently here. */
export function trackNamedClick(buttonName: string) {
  trackEvent('Custom Card Link Click', { 'Button name': buttonName })
}
