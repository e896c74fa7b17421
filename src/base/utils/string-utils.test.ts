/*
 * Checks the text conversions and the query parser with tables that pair an actual result or input
 * with its expected value.
 */
import { expect, test } from 'vitest'
import {
  camelToSnake,
  camelToTitle,
  cssSlug,
  dedent,
  getInitials,
  getSlug,
  parseKeyValue,
  snakeToCamel,
  titleCase,
} from './string-utils'

test('converts strings to slugs, other cases, initials and dedented text', () => {
  // "ABC" gives "a_bc" because the match on "AB" uses up the B, leaving no character before C to
  // match. In `dedent`, blank lines do not count towards the common indentation.
  const cases: [result: string, expected: string][] = [
    [getSlug('  Café & Bar, Zürich! '), 'cafe-bar-zurich'],
    [cssSlug('3rd Floor'), '_3rd-floor'],
    [cssSlug('3rd Floor', false), '3rd-floor'],
    [camelToSnake('userName'), 'user_name'],
    [camelToSnake('ABC'), 'a_bc'],
    [snakeToCamel('user_name_2'), 'userName2'],
    [titleCase('hello-BIG büro'), 'Hello-Big Büro'],
    [camelToTitle('deskBookingEnd'), 'Desk Booking End'],
    [getInitials('ada King  Lovelace'), 'AL'],
    [getInitials('Ada '), 'A'],
    [getInitials(' '), ''],
    [dedent('\n    a\n\n      b    c\n    d\n  '), 'a\n\n  b    c\nd'],
    [
      dedent`
      one ${1}
        two`,
      'one 1\n  two',
    ],
  ]
  for (const [result, expected] of cases) expect(result).toBe(expected)
})

test('parses repeated, valueless, malformed and prototype-named query keys', () => {
  // Empty pairs are skipped and only the first "=" separates key from value. A malformed key drops
  // its pair, while a malformed value keeps the key with undefined.
  const cases: [query: string | undefined, entries: [string, unknown][]][] = [
    [undefined, []],
    [
      'a=1&a=2&&b&c=x+y&a=3',
      [
        ['a', ['1', '2', '3']],
        ['b', true],
        ['c', 'x y'],
      ],
    ],
    [
      'url=https%3A%2F%2Fx.y%2F%3Fq=1&%zz=1&bad=%zz',
      [
        ['url', 'https://x.y/?q=1'],
        ['bad', undefined],
      ],
    ],
    [
      '__proto__=x&constructor=y&toString',
      [
        ['__proto__', 'x'],
        ['constructor', 'y'],
        ['toString', true],
      ],
    ],
  ]
  // Entries are compared because `__proto__` in an object literal would set the prototype instead
  // of adding a key.
  for (const [query, entries] of cases) expect(Object.entries(parseKeyValue(query))).toEqual(entries)
  expect(parseKeyValue('a=1').constructor).toBeUndefined()
})
