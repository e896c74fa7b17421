/*
 * Compares the JSON translation tables with the English `texts.ts` of the same folder, for each
 * language but English. Both globs load eagerly and are re-keyed by folder, so that a source and
 * its table meet under one key. Inside a table the English text itself is the key.
 */
import { expect, test } from 'vitest'
import { languages } from './base/languages'

type Table = Record<string, string>

/** Re-keys a glob result by folder path. */
const byFolder = <T>(files: Record<string, T>) =>
  Object.fromEntries(Object.entries(files).map(([path, file]) => [path.slice(0, path.lastIndexOf('/')), file]))

const english = byFolder(
  import.meta.glob<{ texts: object; sameInOtherLanguages?: readonly string[] }>('./**/texts.ts', { eager: true }),
)
const files = Object.entries(import.meta.glob<Table>('./**/texts.*.json', { eager: true, import: 'default' }))
const translations = languages
  .filter(language => language !== 'en')
  .map(language => ({
    language,
    tables: byFolder(Object.fromEntries(files.filter(([path]) => path.endsWith(`.${language}.json`)))),
  }))

const textsOf = (value: object): string[] =>
  Object.values(value).flatMap(member => (typeof member === 'string' ? member : textsOf(member as object)))
/**
 * Sorted, because a translation may put them in another order: "{b} of { a }" gives a and b, the
 * same as "{a}: {b}".
 */
const placeholders = (text: string) => [...text.matchAll(/\{\s*(.*?)\s*\}/g)].map(match => match[1]).sort()

/** A folder's `sameInOtherLanguages` lists texts that may stay untranslated, such as names and "OK". */
test.each(translations)('every text has a valid translation in $language', ({ tables }) => {
  // Problems are collected rather than asserted one by one, so a single run reports them all for a
  // language.
  const problems = Object.entries(english).flatMap(([folder, { texts, sameInOtherLanguages = [] }]) => {
    const table = tables[folder] ?? {}
    const seen = textsOf(texts)
    const required = seen.filter(text => !sameInOtherLanguages.includes(text))
    // An empty translation counts as lacking. Exempt texts may be left out, but if translated
    // their placeholders must still match.
    return [
      ...required.filter(text => !table[text]).map(text => `${folder} lacks: ${text}`),
      ...required.filter(text => table[text] === text).map(text => `${folder} leaves in English: ${text}`),
      ...seen
        .filter(text => table[text] && placeholders(text).join() !== placeholders(table[text]).join())
        .map(text => `${folder} has other placeholders: ${text}`),
      ...Object.keys(table)
        .filter(text => !seen.includes(text))
        .map(text => `${folder} translates an unused text: ${text}`),
    ]
  })
  expect(problems).toEqual([])
})

test('a text used in several folders has the same translation in all of them', () => {
  for (const { tables } of translations) {
    const seen: Table = {}
    // The first folder with a text sets its translation; later folders are compared with that one.
    for (const [text, translation] of Object.values(tables).flatMap(table => Object.entries(table)))
      expect((seen[text] ??= translation), text).toBe(translation)
  }
})
