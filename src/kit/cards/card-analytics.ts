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

/** Tracks a click with only the button's name. The key is "Button name" here, but "Button Name" on other cards. */
export function trackNamedClick(buttonName: string) {
  trackEvent('Custom Card Link Click', { 'Button name': buttonName })
}
