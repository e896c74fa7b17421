import { isLocalToday, isLocalYesterday } from '../../base/time/time-utils'
import { t } from '../../base/translator'
import type { PastActivityEntry } from '../../data/status/past-activity-store'
import { shortName, timeOrYesterday } from '../past-activity/short-forms'
import { inMinutes } from '../zone/in-minutes'
import { texts } from './texts'

/** Durations of an hour or more are given in hours, rounded to the nearest tenth. */
function formatActivityDuration(minutes: number): string {
  if (minutes < 60) return inMinutes(minutes)
  const hours = Math.round(minutes / 6) / 10
  return `${hours.toLocaleString(navigator.language)} ${t(hours === 1 ? texts.hour : texts.hours)}`
}

/** Describes who set the lights, when and for how long. The level is returned separately so that it can be styled. */
export function describeChange({ name, level = '', createdAt, duration }: PastActivityEntry) {
  const day = isLocalToday(createdAt) ? 'at' : isLocalYesterday(createdAt) ? 'yesterday' : 'on'
  const sentence = t(texts.changed[`${day}${duration ? 'Duration' : 'Default'}`])
  const params = {
    userName: shortName(name),
    level: t(level),
    time: timeOrYesterday(createdAt),
    duration: duration && formatActivityDuration(duration),
  }
  // Splits at the tags before filling in the placeholders, so that a user's name is never treated as markup.
  const [before = '', , shown = '', after = ''] = sentence.split(/<.*?>/).map(segment => t(segment, params))
  return { before, level: shown, after }
}
