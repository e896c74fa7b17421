/** The same values under new keys; of two that get the same key, the later one stays. */
export const transformKeys = <T>(record: Record<string, T>, transform: (key: string) => string): Record<string, T> =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [transform(key), value]))
