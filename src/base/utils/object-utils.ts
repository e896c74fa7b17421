/** Maps an object's keys. If two keys collide, the later value wins. */
export const transformKeys = <T>(record: Record<string, T>, transform: (key: string) => string): Record<string, T> =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [transform(key), value]))

export type Index<T> = Readonly<Record<string, T>>

/** Without a prototype, since names come from outside: a floor may be called "constructor". */
export function indexBy<T>(items: readonly T[], key: (item: T) => string): Index<T> {
  const index = Object.create(null) as Record<string, T>
  for (const item of items) index[key(item)] = item
  return index
}

/** Looks up a name from outside, such as "constructor", without finding the members that every object inherits. */
export const ownMember = <T>(table: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Structural equality of two JSON values. */
export function deepEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (Array.isArray(a)) return Array.isArray(b) && a.length === b.length && a.every((item, i) => deepEqual(item, b[i]))
  if (!isRecord(a) || !isRecord(b) || Array.isArray(b)) return false
  const names = Object.keys(a)
  return names.length === Object.keys(b).length && names.every(name => name in b && deepEqual(a[name], b[name]))
}
