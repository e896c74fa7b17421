import { staticUrl } from '../base/settings'

const folders = { apple: 'app-store-badge', google: 'google-play-badge' }

/** The URL of an app store's badge in the page's language. */
export function getStoreBadgeUrl(store: keyof typeof folders): string {
  const { lang } = document.documentElement
  return staticUrl(`img/${folders[store]}${['fr', 'es', 'de'].includes(lang) ? `/${lang}` : ''}.svg`)
}
