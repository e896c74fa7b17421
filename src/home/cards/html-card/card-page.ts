import type { Id } from '../../../base/records/common'
import { cleanMarkup } from '../../../kit/text/clean-markup'
import styles from './card-page.css?url'

/**
 * The page inside the card. What the cleaner may have missed cannot run there, and no site opens in the card.
 * (`sandbox` would say the same, but iPhones then hear no click on a link.)
 */
export async function toCardPage(cardId: Id, markup: string, isMobileApp: boolean): Promise<string> {
  return `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="script-src 'none'">
<base target="_blank">
<link rel="stylesheet" href="${styles}">
<body${isMobileApp ? ' class="disable-selection"' : ''}>
<div id="content-${String(cardId).replaceAll('"', '&quot;')}">${await cleanMarkup(markup)}</div>`
}
