import { trackEvent } from '../../../base/analytics'
import { readAppLink, type AppLink } from '../../../base/app-links'
import { http } from '../../../base/http'
import type { HomeCard } from '../../../base/records/cards'
import type { ServiceRegistry } from '../../../base/services'
import { settings } from '../../../base/settings'
import { openInApp } from '../../../kit/links/open-in-app'
import { openOutside, outsideAddress } from '../../../kit/links/open-outside'

type Router = Pick<ServiceRegistry['router'], 'open'>

/** A screen of the app, on the user's own server or any other of the service. */
function toScreen({ origin, pathname, search, hash, href }: URL): AppLink | undefined {
  if (!pathname.startsWith('/app/')) return undefined
  const isHere = origin === new URL(http.server || location.origin).origin
  if (isHere) return { path: pathname, query: search.slice(1), hash: hash.slice(1) }
  return readAppLink(href, settings.corporateSiteDomain)
}

/** "ride://now", but not "mailto:ada@birch.test". */
const isOtherApp = ({ protocol, href }: URL) =>
  !['http:', 'https:', 'auralo:'].includes(protocol) && href.startsWith(`${protocol}//`)

/** A link in a card opens a screen of the app, another app or a page outside; "#menu" leads on within the card. */
export async function openCardLink(event: MouseEvent, { id, name, order }: HomeCard, router: Router) {
  const link = (event.target as Element).closest('a, area')
  if (!link) return
  event.preventDefault()
  // Drawings have an older way to write it.
  const address = link.getAttribute('href') ?? link.getAttribute('xlink:href') ?? ''
  const url = address ? outsideAddress(address) : undefined
  if (!url) return
  trackEvent('Custom Card Link Click', {
    'Card ID': id,
    'Card Name': name,
    'Card Order': order,
    'Card Link URL': url.href,
    'Card Kind': 'HTML',
    Type: 'Static',
  })
  if (address.startsWith('#')) return link.ownerDocument.getElementById(address.slice(1))?.scrollIntoView()
  const screen = toScreen(url)
  if (screen && (await router.open(screen))) return
  if (isOtherApp(url)) await openInApp(url.href, link.closest<HTMLElement>('[data-fallback]')?.dataset ?? {})
  else openOutside(url.href)
}
