const count = (amount: number, unit: string) => (amount ? `${amount} ${unit}${amount === 1 ? '' : 's'}` : '')

/** A duration such as "1 hr 30 mins". Exactly one hour reads "60 mins". The units are the same in every language. */
export const minsAndHrs = (minutes: number) =>
  minutes === 60 ? '60 mins' : `${count(Math.floor(minutes / 60), 'hr')} ${count(minutes % 60, 'min')}`.trim()
