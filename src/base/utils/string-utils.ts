/** Lower case with hyphens, for addresses and class names: "Café Zürich" gives "cafe-zurich". */
export const getSlug = (text: string) =>
  text
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9_]+/g, '-')
    .replace(/^-|-$/g, '')

/** A class name must not start with a digit. */
export function cssSlug(text: string, firstCharSafe = true) {
  const slug = getSlug(text)
  return firstCharSafe && !/^[a-z_-]/i.test(slug) ? `_${slug}` : slug
}

export const camelToSnake = (text: string) => text.replace(/(.)([A-Z])/g, '$1_$2').toLowerCase()

export const snakeToCamel = (text: string) => text.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())

export const capFirst = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

export const titleCase = (text: string) => text.toLowerCase().replace(/[\p{L}\p{M}\p{N}_]+/gu, capFirst)

export const camelToTitle = (text: string) => titleCase(text.replace(/(.)([A-Z])/g, '$1 $2'))

/** Compares numbers within strings by value: "2" comes before "10". */
export const naturalCompare = new Intl.Collator(undefined, { numeric: true }).compare

/** Uses the first and the last word: "Ada King Lovelace" gives "AL". */
export function getInitials(fullName = '') {
  const [first = '', ...others] = fullName.trim().split(/\s+/)
  return [first, others.at(-1) ?? '']
    .map(word => [...word][0] ?? '')
    .join('')
    .toUpperCase()
}

/** Removes the indentation common to all lines. Also works as a template tag. */
export function dedent(parts: string | readonly string[], ...values: unknown[]) {
  const joined = typeof parts === 'string' ? parts : String.raw({ raw: parts }, ...values)
  const text = joined.replace(/^\n/, '')
  const indents = [...text.matchAll(/^[ \t]*(?=[^ \t\n])/gm)].map(([indent]) => indent.length)
  if (!indents.length) return text
  return text.replace(new RegExp(`^[ \\t]{${Math.min(...indents)}}`, 'gm'), '').replace(/\n[ \t]*$/, '')
}

type QueryValue = string | true | undefined
export type QueryValues = Record<string, QueryValue | QueryValue[]>

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}

/** Parses a query string. A repeated key gets an array, and a key without "=" gets true. */
export function parseKeyValue(query = ''): QueryValues {
  // Without a prototype, a key such as "__proto__" or "constructor" is one like any other.
  const values = Object.create(null) as QueryValues
  for (const pair of query.split('&').filter(Boolean)) {
    const [, rawKey = '', rawValue] = /^([^=]*)(?:=(.*))?$/s.exec(pair.replaceAll('+', '%20')) ?? []
    const key = decode(rawKey)
    if (key === undefined) continue
    const value = rawValue === undefined ? true : decode(rawValue)
    values[key] = key in values ? ([] as QueryValue[]).concat(values[key], value) : value
  }
  return values
}
