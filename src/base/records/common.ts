/** Ids are opaque strings: never parsed or converted to numbers. */
export type Id = string
/** Seconds since 1970. */
export type Sec = number
/** Milliseconds since 1970. */
export type Ms = number
/** An ISO 8601 timestamp with "Z" or an offset. */
export type Iso = string
/** A calendar day of the building: "2026-12-20". */
export type Day = string
/** A time of day in the building's time zone: "08:00:00" or "08:00". An empty string means not set. */
export type Hms = string

/** A position on a floor in its own pixels: x to the right, y down, from the top left. */
export interface XY {
  x: number
  y: number
}

/** An area on a floor, in its pixels: closed rings, the first one is the outline. */
export interface Polygon {
  type: 'Polygon'
  coordinates: number[][][]
}
