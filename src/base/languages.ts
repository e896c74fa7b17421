/**
 * `Language` and the emitted translation files both follow this list.
 */
export const languages = ['en', 'fr', 'de', 'es'] as const
export type Language = (typeof languages)[number]
