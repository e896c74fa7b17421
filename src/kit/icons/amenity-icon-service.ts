import { captureException } from '../../base/error-reports'
import { isMobileApp, staticUrl } from '../../base/settings'
import { amenityIcons, blank } from './amenity-icons'

const SVGCache = new Map<string, Promise<string | undefined>>()

/** Looks up amenity icons by the amenity kind that the server sends. */
export const AmenityIconService = {
  /** Whether the app bundles an icon for this kind. */
  supports: (kind: string) => amenityIcons.has(kind),

  /** The icon's path inside `img`. A web server may also host icons for kinds that the app does not bundle. */
  fetch: (kind: string): string =>
    amenityIcons.get(kind) ?? (/[/\\\p{Surrogate}]/u.test(kind) ? blank : `amenities/${encodeURIComponent(kind)}.svg`),

  /** The icon's URL. Empty in the phone app if the icon is not bundled. */
  iconUrl: (kind: string): string =>
    isMobileApp && !AmenityIconService.supports(kind) ? '' : staticUrl(`img/${AmenityIconService.fetch(kind)}`),

  /** Fetches the icon's sanitized SVG markup and caches it. Resolves to undefined on failure. */
  fetchAmenitySVG(kind: string): Promise<string | undefined> {
    const svg = SVGCache.get(kind) ?? load(kind)
    SVGCache.set(kind, svg)
    return svg
  },
}

async function load(kind: string): Promise<string | undefined> {
  try {
    const reply = await fetch(staticUrl(`img/${AmenityIconService.fetch(kind)}`))
    const [{ default: purify }, text] = await Promise.all([import('dompurify'), reply.text()])
    const svg = purify.sanitize(text, { USE_PROFILES: { svg: true } })
    // A server may respond with an HTML page, such as a sign-in page, instead of the icon.
    if (!reply.ok || !svg.startsWith('<svg')) throw new Error(`${reply.status} ${reply.url}`)
    return svg
  } catch (error) {
    SVGCache.delete(kind)
    console.error(`retrieval for amenity "${kind}" failed.`)
    captureException(error)
    return undefined
  }
}
