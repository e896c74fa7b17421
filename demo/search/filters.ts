import type { IndexRecord } from '../../src/base/records/search'

/** Returns the number of conditions that a record matches. 0 means that the filter rejects the record. */
export type Filter = (record: object) => number

/** The attributes that a filter may use. */
const MEMBERS: ReadonlySet<string> = new Set<keyof IndexRecord>([
  'availabilityRangeEnd',
  'availabilityRangeStart',
  'bookedDesks',
  'building',
  'campusBuilding',
  'capacity',
  'category',
  'city',
  'country',
  'directionsEnabled',
  'documentType',
  'ehsResponder',
  'firstAidAssistant',
  'floor',
  'hasBooking',
  'id',
  'isParent',
  'kind',
  'lastBuilding',
  'lastVisit',
  'myDesk',
  'myDeskBuilding',
  'neighborhood',
  'objectID',
  'organization',
  'parentID',
  'searchGroup',
  'workspaceShared',
])

const COMPARE: Record<string, (value: number, than: number) => boolean> = {
  '=': (value, than) => value === than,
  '>': (value, than) => value > than,
  '>=': (value, than) => value >= than,
  '<=': (value, than) => value <= than,
}

/** Whether any value at a property path passes the test. Arrays along the path are searched element by element. */
function has(value: unknown, path: readonly string[], passes: (end: unknown) => boolean, step = 0): boolean {
  if (Array.isArray(value)) return value.some(part => has(part, path, passes, step))
  if (value === undefined || value === null) return false
  if (step === path.length) return passes(value)
  return has((value as Record<string, unknown>)[path[step]!], path, passes, step + 1)
}

/** Builds a case-insensitive filter that matches records whose `member` equals one of the texts. */
export function isOneOf(member: string, texts: readonly string[]): Filter {
  const wanted = new Set(texts.flatMap(text => [text, text.toLowerCase()]))
  const path = member.split('.')
  const passes = (end: unknown) => wanted.has(String(end)) || wanted.has(String(end).toLowerCase())
  return record => Number(has(record, path, passes))
}

const all =
  (parts: readonly Filter[]): Filter =>
  record => {
    let sum = 0
    for (const part of parts) {
      const met = part(record)
      if (met === 0) return 0
      sum += met
    }
    return sum
  }

const any =
  (parts: readonly Filter[]): Filter =>
  record =>
    parts.reduce((sum, part) => sum + part(record), 0)

/** Parses a filter expression. Throws on a syntax error or an unknown attribute. */
export function readFilter(text: string): Filter {
  let at = 0
  const take = (pattern: RegExp): RegExpExecArray | null => {
    pattern.lastIndex = at
    const found = pattern.exec(text)
    if (found) at = pattern.lastIndex
    return found
  }
  const fail = (missing: string): never => {
    throw new Error(`${missing} expected after "${text.slice(0, at).slice(-40)}"`)
  }

  function readText(): string {
    const [, quoted, word] = take(/"((?:\\.|[^"\\])*)"|([^\s()"]+)/y) ?? fail('a text')
    return word ?? quoted!.replace(/\\(.)/g, '$1')
  }

  function readAtom(): Filter {
    const [member = ''] = take(/\w+(\.\w+)*/y) ?? []
    const path = member.split('.')
    if (!MEMBERS.has(path[0]!)) fail('a known member')
    if (take(/:/y)) {
      // The app may join a thousand ids with OR. Collecting them makes the check a single set lookup.
      const another = new RegExp(` OR ${path.join('\\.')}:`, 'y')
      const texts = [readText()]
      while (take(another)) texts.push(readText())
      return isOneOf(member, texts)
    }
    const [, sign = '', number] = take(/ ?(>=|<=|=|>) ?(-?\d+(?:\.\d+)?)/y) ?? fail('a comparison')
    const [passes, than] = [COMPARE[sign]!, Number(number)]
    return record => Number(has(record, path, end => passes(Number(end), than)))
  }

  function readPart(): Filter {
    if (take(/NOT /y)) {
      const denied = readPart()
      return record => Number(denied(record) === 0)
    }
    if (!take(/\(/y)) return readAtom()
    const group = readAll()
    return take(/\)/y) ? group : fail('")"')
  }

  function readEither(): Filter {
    const parts = [readPart()]
    while (take(/ OR /y)) parts.push(readPart())
    return parts.length === 1 ? parts[0]! : any(parts)
  }

  function readAll(): Filter {
    const parts = [readEither()]
    while (take(/ AND /y)) parts.push(readEither())
    return all(parts)
  }

  const filter = readAll()
  return at === text.length ? filter : fail('"AND" or "OR"')
}
