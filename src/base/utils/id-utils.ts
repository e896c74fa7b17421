import type { Id } from '../records/common'

/** Compares as text, because a server may send an id as a number, while one from a URL is always a string. */
export const isSameId = (a: Id | null | undefined, b: Id | null | undefined) => String(a) === String(b)
