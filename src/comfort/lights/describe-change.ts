import { isLocalToday, isLocalYesterday } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import type { PastActivityEntry } from '../../data/status/past-activity-store'
import { shortName, timeOrYesterday } from '../past-activity/short-forms'
import { inMinutes } from '../zone/in-minutes'
import { texts } from './texts'

/** From an hour on in hours, to the nearest tenth. */
function formatActivityDuration(minutes: number): string {
  if (minutes < 60) return inMinutes(minutes)
  const hours = Math.round(minutes / 6) / 10
  return `${hours.toLocaleString(navigator.language)} ${t(hours === 1 ? texts.hour : texts.hours)}`
}

/** Says who set the lights, to what, when and for how long; the level has a line of its own. */
export function describeChange({ name, level = '', createdAt, duration }: PastActivityEntry) {
  const day = isLocalToday(createdAt) ? 'at' : isLocalYesterday(createdAt) ? 'yesterday' : 'on'
  const sentence = t(texts.changed[`${day}${duration ? 'Duration' : 'Default'}`])
  const params = {
    userName: shortName(name),
    level: t(level),
    time: timeOrYesterday(createdAt),
    duration: duration && formatActivityDuration(duration),
  }
  // Filled in piece by piece: what people are called is no markup.
  const [before = '', , shown = '', after = ''] = sentence.split(/<.*?>/).map(piece => t(piece, params))
  return { before, level: shown, after }
}
