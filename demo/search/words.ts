import type { SearchRecord } from './places'

const texts = new WeakMap<SearchRecord, string>()

function textOf(record: SearchRecord): string {
  const known = texts.get(record)
  if (known !== undefined) return known
  const { name, floorName, buildingName } = record
  const text = ` ${[name, floorName, buildingName].join(' ')}`.toLowerCase()
  texts.set(record, text)
  return text
}

/** Every typed word must begin a word of the name, the floor or the building. */
export function beginsWords(query: string): (record: SearchRecord) => boolean {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean)
  return record => words.every(word => textOf(record).includes(` ${word}`))
}
