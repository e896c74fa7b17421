/*
 * Tests the parsers in two ways: at runtime, that malformed records are dropped and unchecked
 * members kept, and at compile time, that `parsePartialReply` refuses unsuitable schemas.
 */
import { array, fallback, looseObject, number, object, optional, string } from 'valibot'
import { expect, expectTypeOf, test } from 'vitest'
import { listOf, parsePartialReply, parseReply } from './parse-reply'

interface Floor {
  name: string
  desks: { x: number; y: number }[]
}
const floor = { name: '3', desks: [{ x: 1, y: 2 }] }

test('a partial schema keeps unchecked members and drops only the malformed record', () => {
  // `y` and `name` are not in the schema, yet they must survive; the null desk must not.
  const schema = looseObject({ desks: listOf(looseObject({ x: number() })) })
  expect(parsePartialReply<Floor>(schema, { ...floor, desks: [null, ...floor.desks] })).toEqual(floor)
})

test('a schema that contradicts the type or strips members does not compile', () => {
  expectTypeOf(parseReply(string(), '3')).toEqualTypeOf<string>()
  // @ts-expect-error A string is not a floor.
  parsePartialReply<Floor>(string(), '3')
  // @ts-expect-error The name is a string.
  parsePartialReply<Floor>(looseObject({ name: fallback(number(), 0) }), floor)
  // @ts-expect-error Strips `desks`.
  parsePartialReply<Floor>(object({ name: string() }), floor)
  // @ts-expect-error Strips `y`.
  parsePartialReply<Floor>(looseObject({ desks: listOf(object({ x: number() })) }), floor)
  // @ts-expect-error Strips `y`.
  parsePartialReply<Floor>(looseObject({ desks: optional(array(object({ x: number() }))) }), floor)
})
