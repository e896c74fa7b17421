/**
 * Gives whole percentages, with 0 for a zero total, and unrounded Celsius.
 */
export const percent = (part: number, total: number) => (total === 0 ? 0 : Math.round((part / total) * 100))

export const FtoC = (temperature: number) => ((temperature - 32) * 5) / 9
