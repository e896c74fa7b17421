/*
 * Checks lookup with fallback to the English text, filling of placeholders, and the choice of
 * language. The table is module state, so each translation case sets it before calling `t`.
 */
import { expect, test } from 'vitest'
import { chooseLanguage, setTranslations, t } from './translator'

// A count of 0 is inserted, while undefined keeps the placeholder. Inserted values are neither
// scanned again nor read as `$&` patterns.
test.each([
  ['{count} desks in { place }', { count: 0, place: '$& and $1' }, '0 Tische in $& and $1'],
  ['{count} desks in { place }', { count: 2, place: undefined }, '2 Tische in {place}'],
  ['{a} and {a}', { a: '{b}', b: 'x' }, '{b} and {b}'],
  ['constructor', undefined, 'constructor'],
  ['{toString}', {}, '{toString}'],
  ['Empty', undefined, 'Empty'],
])('%s with %o', (text, params, shown) => {
  setTranslations({ '{count} desks in { place }': '{count} Tische in {place}', Empty: '' })
  expect(t(text, params)).toBe(shown)
})

test.each([
  ['', 'fr-CA', 'fr'],
  ['', 'pt-BR', 'en'],
  ['de', 'fr', 'de'],
])('page language "%s" and device language %s select %s', (page, device, language) => {
  expect(chooseLanguage(page, device)).toBe(language)
})
