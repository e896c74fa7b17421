import { looseObject } from 'valibot'
import { readAppLink } from '../../base/app-links'
import { id, parseReply, point } from '../../base/parse-reply'
import { request } from '../../base/http'
import { settings } from '../../base/settings'
import type { Router } from '../routing/router'

const spot = looseObject({ floorId: id, coords: point })
const replace = { location: 'replace' } as const

/** Navigates to a scanned app link, or to the map position of a scanned code. Resolves to whether it navigated. */
export async function openScannedCode(
  scanned: string,
  router: Pick<Router, 'go' | 'open'>,
  signal: AbortSignal,
): Promise<boolean> {
  const text = scanned.trim()
  const link = readAppLink(text, settings.corporateSiteDomain)
  if (link) return router.open(link, replace)
  // Some printed codes have a prefix, as in "auralo::<code>".
  const code = text.includes('::') ? text.split('::')[1] : text
  // Encoding leaves dots as they are, and as a path segment they would change the request's path.
  if (!code || code === '.' || code === '..') return false
  const reply = await request('json', 'GET', `/v1/qrcode/${encodeURIComponent(code)}`, { signal })
  const { floorId, coords } = parseReply(spot, reply)
  const isKnown = floorId && coords.x && coords.y
  return Boolean(isKnown) && router.go('app.qrDeepLink', { floorId, ...coords }, replace)
}
