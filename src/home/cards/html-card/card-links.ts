import { readAppLink, type AppLink } from '../../../base/app-links'
import { http } from '../../../base/http'
import type { HomeCard } from '../../../base/records/cards'
import type { ServiceRegistry } from '../../../base/services'
import { settings } from '../../../base/settings'
import { trackCardClick } from '../../../kit/cards/card-analytics'
import { openInApp } from '../../../kit/links/open-in-app'
import { openOutside, outsideAddress } from '../../../kit/links/open-outside'

type Router = Pick<ServiceRegistry['router'], 'open'>

/** Returns the in-app link if the URL points to an app screen, on the user's server or another Auralo server. */
function toScreen({ origin, pathname, search, hash, href }: URL): AppLink | undefined {
  if (!pathname.startsWith('/app/')) return undefined
  const isHere = origin === new URL(http.server || location.origin).origin
  if (isHere) return { path: pathname, query: search.slice(1), hash: hash.slice(1) }
  return readAppLink(href, settings.corporateSiteDomain)
}

/** Whether the URL opens another app: true for "ride://now", false for "mailto:ada@birch.test". */
const isOtherApp = ({ protocol, href }: URL) =>
  !['http:', 'https:', 'auralo:'].includes(protocol) && href.startsWith(`${protocol}//`)

/** Opens a clicked card link as an app screen, in another app or externally. "#menu" scrolls within the card. */
export async function openCardLink(event: MouseEvent, card: HomeCard, router: Router) {
  const link = (event.target as Element).closest('a, area')
  if (!link) return
  event.preventDefault()
  // SVG links may use the older xlink:href attribute.
  const address = link.getAttribute('href') ?? link.getAttribute('xlink:href') ?? ''
  const url = address ? outsideAddress(address) : undefined
  if (!url) return
  trackCardClick(card, { 'Card Link URL': url.href, 'Card Kind': 'HTML', Type: 'Static' })
  if (address.startsWith('#')) return link.ownerDocument.getElementById(address.slice(1))?.scrollIntoView()
  const screen = toScreen(url)
  if (screen && (await router.open(screen))) return
  if (isOtherApp(url)) await openInApp(url.href, link.closest<HTMLElement>('[data-fallback]')?.dataset ?? {})
  else openOutside(url.href)
}
