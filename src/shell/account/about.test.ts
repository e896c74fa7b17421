import { expect, test } from 'vitest'
import type { BuildingRecord } from '../../base/records/places'
import { aboutContent } from './about'

const tell = (building: Partial<BuildingRecord>, site = 'birch.test', language = 'en-US') =>
  aboutContent(building as BuildingRecord, site, language)

test('a building may have its own words, and then no footnote of ours', () => {
  expect(tell({})).toMatchObject({
    header: 'About Auralo',
    footnote: expect.stringContaining('You may only') as string,
  })
  expect(tell({ about: { header: 'Our house', subheader: '' } })).toMatchObject({
    header: 'Our house',
    subheader: 'Auralo creates amazing workplace experiences.',
    footnote: '',
  })
  expect(tell({ brandHeader: 'Birch', brandSubheader: 'At work' })).toMatchObject({
    header: 'Auralo at Birch',
    subheader: 'At work',
  })
})

const own = { about: { links: { terms: { text: 'House rules', link: 'https://birch.test/rules' } } } }
test.each([
  ['birch.test', 'en-US', {}, '/terms-of-use.pdf', '/privacy-policy.pdf'],
  ['birch.test', 'fr', {}, '/terms-of-use.pdf', '/privacy-policy.pdf'],
  ['birch.test', 'de-DE', {}, '/terms-of-use.pdf', undefined],
  ['app.vestrel.test', 'de', own, '/terms-of-use.pdf', '/vestrel-privacy-notice-de.pdf'],
  ['birch.test', 'en', own, 'https://birch.test/rules', '/privacy-policy.pdf'],
])('on %s in %s the documents are the right ones', (site, language, building, terms, privacy) => {
  const content = tell(building, site, language)
  expect([content.terms.link, content.privacy.link]).toEqual([terms, privacy])
})
