import type { SearchRecord } from './places'

const texts = new WeakMap<SearchRecord, string>()

function textOf(record: SearchRecord): string {
  const cached = texts.get(record)
  if (cached !== undefined) return cached
  const { name, floorName, buildingName } = record
  const text = ` ${[name, floorName, buildingName].join(' ')}`.toLowerCase()
  texts.set(record, text)
  return text
}

/** Matches records in which every query word is a prefix of a word in the name, floor name or building name. */
export function beginsWords(query: string): (record: SearchRecord) => boolean {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean)
  return record => words.every(word => textOf(record).includes(` ${word}`))
}
