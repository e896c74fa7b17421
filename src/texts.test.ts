import { expect, test } from 'vitest'
import { languages } from './base/languages'

type Table = Record<string, string>

/** Files by folder. */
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
const placeholders = (text: string) => [...text.matchAll(/\{\s*(.*?)\s*\}/g)].map(match => match[1]).sort()

/** A folder's `alike` names the texts that read the same in some other language: names, "OK". */
test.each(translations)('everything can be read in $language', ({ tables }) => {
  const faults = Object.entries(english).flatMap(([folder, { texts, sameInOtherLanguages = [] }]) => {
    const table = tables[folder] ?? {}
    const said = textsOf(texts)
    const wanted = said.filter(text => !sameInOtherLanguages.includes(text))
    return [
      ...wanted.filter(text => !table[text]).map(text => `${folder} lacks: ${text}`),
      ...wanted.filter(text => table[text] === text).map(text => `${folder} leaves in English: ${text}`),
      ...said
        .filter(text => table[text] && placeholders(text).join() !== placeholders(table[text]).join())
        .map(text => `${folder} has other placeholders: ${text}`),
      ...Object.keys(table)
        .filter(text => !said.includes(text))
        .map(text => `${folder} translates what nobody says: ${text}`),
    ]
  })
  expect(faults).toEqual([])
})

test('a text has one translation, whoever says it', () => {
  for (const { tables } of translations) {
    const said: Table = {}
    for (const [text, translation] of Object.values(tables).flatMap(table => Object.entries(table)))
      expect((said[text] ??= translation), text).toBe(translation)
  }
})
