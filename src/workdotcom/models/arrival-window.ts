import { t } from '../../base/translator'
import { texts } from '../texts'
import { formats } from './formats'
import { parseInstant } from './location-time'

/** "8:30 am - 9:00 am" */
export const formatArrivalWindow = (start: string, end: string, timeZone: string) =>
  start && end ? [start, end].map(time => formats.passTime(parseInstant(time), timeZone)).join(' - ') : t(texts.anytime)
