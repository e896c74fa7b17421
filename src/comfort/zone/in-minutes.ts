/*
 * Formats minutes with the translated singular for exactly 1 and the plural otherwise, as in "0
 * minutes".
 */
import { t } from '../../base/translator'
import { texts } from './texts'

export const minuteWord = (count: number) => t(count === 1 ? texts.minute : texts.minutes)

/** "12 minutes" */
export const inMinutes = (count: number) => `${count} ${minuteWord(count)}`
