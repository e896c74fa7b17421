import { formats } from './formats'
import { parseInstant } from './location-time'

/** Shown in English in every language. */
const ANYTIME = 'Anytime'

/** "8:30 am - 9:00 am" */
export const formatArrivalWindow = (start: string, end: string, timeZone: string) =>
  start && end ? [start, end].map(time => formats.passTime(parseInstant(time), timeZone)).join(' - ') : ANYTIME
