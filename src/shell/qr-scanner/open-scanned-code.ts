import { looseObject, number } from 'valibot'
import { readAppLink } from '../../base/app-links'
import { id, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { Id, XY } from '../../base/records/common'
import { settings } from '../../base/settings'
import type { Router } from '../routing/router'

const spot = looseObject({ floorId: id, coords: looseObject({ x: number(), y: number() }) })
const replace = { location: 'replace' } as const

/** Leads to what a scanned text stands for: a link into the app, or a spot that the server knows by its code. */
export async function openScannedCode(
  scanned: string,
  router: Pick<Router, 'go' | 'open'>,
  signal: AbortSignal,
): Promise<boolean> {
  const text = scanned.trim()
  const link = readAppLink(text, settings.corporateSiteDomain)
  if (link) return router.open(link, replace)
  // Some signs put a word before the code.
  const code = text.includes('::') ? text.split('::')[1] : text
  if (!code) return false
  const reply = await request('json', 'GET', `/v1/qrcode/${encodeURIComponent(code)}`, { signal })
  const { floorId, coords } = parseReply<{ floorId: Id; coords: XY }>(spot, reply)
  const isKnown = floorId && coords.x && coords.y
  return Boolean(isKnown) && router.go('app.qrDeepLink', { floorId, ...coords }, replace)
}
