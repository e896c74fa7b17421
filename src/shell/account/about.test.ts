import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import type { BuildingRecord } from '../../base/records/places'
import { settings } from '../../base/settings'
import { useUserInfo } from '../../data/user/user-info-store'
import { aboutContent, versionInfo, versionString } from './about'
import { scrollToAnchor } from './scroll-to-anchor'

const contentFor = (building: Partial<BuildingRecord>, site = 'birch.test', language = 'en-US') =>
  aboutContent(building as BuildingRecord, site, language)

test('uses the building’s custom texts and then omits the default footnote', () => {
  expect(contentFor({})).toMatchObject({
    header: 'About Auralo',
    footnote: expect.stringContaining('You may only') as string,
  })
  const none = { links: null, adtlBody: null } as unknown as NonNullable<BuildingRecord['about']>
  expect(contentFor({ about: { ...none, footnote: '' } }).footnote).toContain('You may only')
  expect(contentFor({ about: { ...none, header: 'Our house', subheader: '' } })).toMatchObject({
    header: 'Our house',
    subheader: 'Auralo creates amazing workplace experiences.',
    footnote: '',
  })
  expect(contentFor({ brandHeader: 'Birch', brandSubheader: 'At work' })).toMatchObject({
    header: 'Auralo at Birch',
    subheader: 'At work',
  })
})

const withCustomTerms = { about: { links: { terms: { text: 'House rules', link: 'https://birch.test/rules' } } } }
test.each([
  ['birch.test', 'en-US', {}, '/terms-of-use.pdf', '/privacy-policy.pdf'],
  ['birch.test', 'fr', {}, '/terms-of-use.pdf', '/privacy-policy.pdf'],
  ['birch.test', 'de-DE', {}, '/terms-of-use.pdf', undefined],
  ['app.vestrel.test', 'de', withCustomTerms, '/terms-of-use.pdf', '/vestrel-privacy-notice-de.pdf'],
  ['birch.test', 'en', withCustomTerms, 'https://birch.test/rules', '/privacy-policy.pdf'],
])('links the matching legal documents for site %s and language %s', (site, language, building, terms, privacy) => {
  const content = contentFor(building, site, language)
  expect(content.legal.map(({ link }) => link)).toEqual([terms, privacy])
})

test('includes only the known parts in the version strings', () => {
  setActivePinia(createPinia())
  useUserInfo().packageName = 'birch-server'
  expect(versionString()).toBe('birch-server')
  expect(versionInfo()).toContain('App Version: N/A |')
  Object.assign(settings, { appVersion: '2.202', appBuild: '2306' })
  expect(versionString()).toBe('birch-server 2.202 2306')
})

test.each([
  ['#rules', 'H2'],
  ['#old', 'A'],
  ['#', 'DIV'],
  ['#nowhere', undefined],
])('handles a link to %s within its container, without navigating', (address, targetTag) => {
  const text = document.createElement('div')
  text.innerHTML = `<a href="${address}"><b>go</b></a><h2 id="rules"></h2><a name="old"></a>`
  const scrolledTo: string[] = []
  Element.prototype.scrollIntoView = vi.fn(function (this: Element) {
    scrolledTo.push(this.tagName)
  })
  text.addEventListener('click', scrollToAnchor, { capture: true })
  const click = new MouseEvent('click', { bubbles: true, cancelable: true })
  text.querySelector('b')!.dispatchEvent(click)
  expect(scrolledTo).toEqual(targetTag ? [targetTag] : [])
  expect(click.defaultPrevented).toBe(true)
})
