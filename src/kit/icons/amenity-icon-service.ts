import { captureException } from '../../base/error-reports'
import { isMobileApp, staticUrl } from '../../base/settings'
import { amenityIcons, blank } from './amenity-icons'

const SVGCache = new Map<string, Promise<string | undefined>>()

/** The pictures of amenities, by the kind that the server gives them. */
export const AmenityIconService = {
  /** Whether the app brings a picture of this kind. */
  supports: (kind: string) => amenityIcons.has(kind),

  /** The picture's file in the folder `img`. The server of a web page may have kinds of its own. */
  fetch: (kind: string): string =>
    amenityIcons.get(kind) ?? (/[/\\]/.test(kind) ? blank : `amenities/${encodeURIComponent(kind)}.svg`),

  /** The picture's address; empty where there is none. */
  iconUrl: (kind: string): string =>
    isMobileApp && !AmenityIconService.supports(kind) ? '' : staticUrl(`img/${AmenityIconService.fetch(kind)}`),

  /** The picture's markup, safe to be drawn into the page; nothing when it cannot be read. */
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
    // A server may answer with a page instead.
    if (!reply.ok || !svg.startsWith('<svg')) throw new Error(`${reply.status} ${reply.url}`)
    return svg
  } catch (error) {
    SVGCache.delete(kind)
    console.error(`retrieval for amenity "${kind}" failed.`)
    captureException(error)
    return undefined
  }
}
