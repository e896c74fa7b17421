import {
  fallback,
  looseObject,
  number,
  optional,
  pipe,
  string,
  transform,
  union,
  unknown,
  type ObjectEntries,
} from 'valibot'

// A card's `content` is not validated on arrival. These schemas never fail, so a malformed field cannot break a card.
// Combine them with `listOf` and read the content with `parseReply`.

const stringOrNumber = union([string(), number()])

/** A string. A number is converted; anything else becomes empty. */
export const text = fallback(pipe(stringOrNumber, transform(String)), '')

/** A number, also when sent as a string, of which only the leading digits count. Anything else becomes NaN. */
export const numeric = fallback(
  pipe(
    stringOrNumber,
    transform(value => parseFloat(String(value))),
  ),
  NaN,
)

/** A number or a string that is a number as a whole. Anything else, such as "12,90", becomes NaN. */
export const strictNumeric = fallback(
  pipe(
    stringOrNumber,
    transform(value => (String(value).trim() ? Number(value) : NaN)),
  ),
  NaN,
)

/** A boolean. Any truthy value becomes true. */
export const isOn = pipe(optional(unknown(), false), transform(Boolean))

/** An object. A missing or malformed one is read as `{}`, so all entries must tolerate being absent. */
export const recordOf = <Entries extends ObjectEntries>(entries: Entries) =>
  optional(
    pipe(
      unknown(),
      transform(value => ({ ...(typeof value === 'object' ? value : {}) })),
      looseObject(entries),
    ),
    {},
  )

/** An object that is undefined when missing or malformed. */
export const optionalRecord = <Entries extends ObjectEntries>(entries: Entries) =>
  fallback(optional(looseObject(entries)), undefined)
