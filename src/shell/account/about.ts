import type { BuildingRecord } from '../../base/records/places'
import { settings } from '../../base/settings'
import { t } from '../../base/translator'
import { useUserInfo } from '../../data/user/user-info-store'
import { aboutTexts as texts } from './texts'

/** Paths of documents on the server. */
const TERMS = '/terms-of-use.pdf'
const PRIVACY = '/privacy-policy.pdf'
const PARENT_FIRM = 'vestrel'
const PARENT_PRIVACY = { en: '/vestrel-privacy-notice-en.pdf', de: '/vestrel-privacy-notice-de.pdf' }

interface LegalLink {
  /** The link's name in analytics events. */
  name: string
  text: string
  link: string | undefined
}

function legalDocuments(site: string, language: string): Record<'terms' | 'privacy', string | undefined> {
  const isParentFirm = site.includes(PARENT_FIRM)
  // There is no German privacy policy, and an English one would not be legally binding.
  if (language === 'de') return { terms: TERMS, privacy: isParentFirm ? PARENT_PRIVACY.de : undefined }
  return { terms: TERMS, privacy: isParentFirm ? PARENT_PRIVACY.en : PRIVACY }
}

/** False for null, an empty string and an empty object. */
const isNonEmpty = (entry: string | object | null) => Object.keys(entry ?? {}).length > 0

/** The content of the About page: the default texts, overridden by the building's custom texts. */
export function aboutContent(building: BuildingRecord, site: string, deviceLanguage: string) {
  const { brandHeader, brandSubheader } = building
  const custom: NonNullable<BuildingRecord['about']> = Object.fromEntries(
    Object.entries(building.about ?? {}).filter(([, entry]) => isNonEmpty(entry)),
  )
  const isCustom = Object.keys(custom).length > 0
  const documents = legalDocuments(site, deviceLanguage.split('-')[0]!.toLowerCase())
  const customLinks = site.includes(PARENT_FIRM) ? undefined : custom.links
  const legal = (document: 'terms' | 'privacy'): LegalLink => ({
    name: `About Auralo - ${texts[document]}`,
    text: customLinks?.[document]?.text || t(texts[document]),
    link: customLinks?.[document]?.link || documents[document],
  })
  return {
    header: custom.header ?? (brandHeader ? t(texts.brandHeader, { header: brandHeader }) : t(texts.header)),
    subheader: custom.subheader ?? (brandHeader ? t(brandSubheader ?? '') : t(texts.subheader)),
    bodyCopy: custom.bodyCopy ?? t(texts.bodyCopy),
    footnote: custom.footnote ?? (isCustom ? '' : t(texts.footnote)),
    adtlHeader: custom.adtlHeader ?? '',
    adtlBody: custom.adtlBody ?? '',
    legal: [legal('terms'), legal('privacy')],
  }
}

/** Server package, server version, app version and build on one line. Unknown parts are omitted. */
export function versionString(): string {
  const { packageName, version } = useUserInfo()
  return [packageName, ...[version, settings.appVersion, settings.appBuild].filter(Boolean)].join(' ')
}

/** Version details, formatted for a support email. */
export function versionInfo(): string {
  const { packageName, version } = useUserInfo()
  return `
Package: ${packageName} ${version} |
App Version: ${settings.appVersion || 'N/A'} |
App Build: ${settings.appBuild || 'N/A'}
`
}
