/** From cool to warm. `high` is the band's upper limit in °F, inclusive. */
export const TEMPERATURE_BANDS = [
  { color: 'rgb(63, 153, 163)', high: 68 },
  { color: 'rgb(180, 224, 222)', high: 71.33 },
  { color: 'rgb(168, 163, 182)', high: 74.66 },
  { color: 'rgb(234, 159, 149)', high: 78 },
  { color: 'rgb(235, 90, 42)', high: Infinity },
] as const

/** Servers send 0 for a zone without a reading. */
export const getTempRange = (fahrenheit: number | undefined) =>
  fahrenheit ? TEMPERATURE_BANDS.find(({ high }) => fahrenheit <= high) : undefined
