import {
  boolean,
  custom,
  fallback,
  literal,
  looseObject,
  number,
  optional,
  parse,
  pipe,
  safeParse,
  transform,
  union,
  unknown,
  type GenericSchema,
  type InferOutput,
} from 'valibot'
import type { Id } from './records/common'

/**
 * Validates a response and returns it with the schema's type. A mismatch throws, like any other failed request.
 * Schemas check only what the app cannot do without, and as leniently as the app can use it.
 */
export function parseReply<S extends GenericSchema>(schema: S, reply: unknown): InferOutput<S> {
  return parse(schema, reply)
}

/**
 * Validates some members of a response and trusts the server for the rest of `T`. A schema does not compile here if
 * it contradicts `T` or strips unknown members: use `looseObject` at every depth.
 */
export function parsePartialReply<T = never>(schema: NoInfer<PartialSchema<T>>, reply: unknown): T {
  return parse(schema, reply) as T
}

/** A schema that checks a part of `T` and keeps the members that it does not name. */
export type PartialSchema<T> = GenericSchema<unknown, DeepPartial<T>> & NonStripping

type DeepPartial<T> = T extends readonly (infer Item)[]
  ? readonly DeepPartial<Item>[]
  : T extends object
    ? { [K in keyof T]?: DeepPartial<T[K]> | undefined }
    : T

/** Follows the properties in which valibot keeps nested schemas. `object` and `tuple` are left out on purpose. */
interface NonStripping {
  type:
    | ('loose_object' | 'array' | 'record' | 'union' | 'optional' | 'nullish' | 'nullable')
    | ('string' | 'number' | 'boolean' | 'literal' | 'picklist' | 'custom' | 'unknown')
  entries?: Record<string, NonStripping>
  item?: NonStripping
  value?: NonStripping
  wrapped?: NonStripping
  options?: readonly (NonStripping | string | number)[]
  pipe?: readonly (NonStripping | { kind: 'validation' | 'transformation' })[]
}

/** A boolean that also accepts 1 and 0, which some servers send. */
export const flag = pipe(
  union([boolean(), literal(1), literal(0)]),
  transform(value => Boolean(value)),
)

/** Usually a string, on some servers a number. Passed through unchanged. */
export const id = custom<Id>(value => typeof value === 'string' || typeof value === 'number')

/** A name to display. A number, such as a room's, becomes a string; any other value becomes empty. */
export const displayName = fallback(pipe(id, transform(String)), '')

/** A position or a size on a floor plan. */
export const point = looseObject({ x: number(), y: number() })

/** Any object. Rejects non-JSON responses, such as a gateway's HTML error page. */
export const anyRecord = looseObject({})

/** An array that drops its invalid items. A missing array becomes empty. */
export function listOf<S extends GenericSchema>(item: S) {
  const keepValid = (list: unknown): InferOutput<S>[] =>
    (Array.isArray(list) ? list : []).flatMap(each => {
      const result = safeParse(item, each)
      return result.success ? [result.output] : []
    })
  // `item` lets `PartialSchema` see the nested schema, as it does for valibot's `array`.
  return Object.assign(optional(pipe(unknown(), transform(keepValid)), []), { item })
}

/** Drops the null members of a record, so that they count as missing. */
export const withoutNulls = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as {
    [K in keyof T]: Exclude<T[K], null>
  }
