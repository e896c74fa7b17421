/** In characters. Shorter values, such as times, stay on one line. */
const LONG_VALUE = 11

export const isLongValue = (value: string) => value.length >= LONG_VALUE
