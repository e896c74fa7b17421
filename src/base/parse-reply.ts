import {
  boolean,
  custom,
  literal,
  looseObject,
  optional,
  parse,
  pipe,
  safeParse,
  transform,
  union,
  unknown,
  type GenericSchema,
} from 'valibot'
import type { Id } from './records/common'

/**
 * What the server sends is checked where it comes in: only what the app reads, and as leniently as it can be used.
 * Pass the reply through `parseReply` with a schema; what does not fit throws, like any other failed request.
 */
export function parseReply<T>(schema: GenericSchema<unknown, unknown>, reply: unknown): T {
  return parse(schema, reply) as T
}

/** Some servers write 1 and 0 for yes and no. */
export const flag = pipe(
  union([boolean(), literal(1), literal(0)]),
  transform(value => Boolean(value)),
)

/** Mostly a text, on some servers a number; it passes through as it came. */
export const id = custom<Id>(value => typeof value === 'string' || typeof value === 'number')

/** Any record; a page of HTML from some gateway is none. */
export const anyRecord = looseObject({})

/** A list without its bad records; one that is missing counts as empty. */
export const listOf = <T>(record: GenericSchema<unknown, T>) =>
  optional(
    pipe(
      unknown(),
      transform((list): T[] =>
        (Array.isArray(list) ? list : [])
          .map(each => safeParse(record, each))
          .filter(({ success }) => success)
          .map(({ output }) => output as T),
      ),
    ),
    [],
  )
