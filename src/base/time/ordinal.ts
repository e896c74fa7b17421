const ordinals = new Intl.PluralRules('en', { type: 'ordinal' })
const suffixes: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' }

/** The English suffix for a day of the month: "st" for 21. */
export const ordinalSuffix = (day: number) => suffixes[ordinals.select(day)] ?? 'th'
