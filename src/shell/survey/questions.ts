import { texts } from './texts'

export interface Question {
  /** The field of the answer. */
  name: 'more_productive' | 'satisfaction' | 'nps'
  text: string
  /** By value, from 0; a number that says enough by itself has no text. */
  options: readonly string[]
  /** Between its two ends a scale needs no words. */
  isScale?: boolean
  hasNumbers?: boolean
}

export const questions: readonly Question[] = [
  { name: 'more_productive', text: texts.productive, options: [texts.noMore, '0-10%', '10-20%', '20-30%', '>30%'] },
  { name: 'satisfaction', text: texts.satisfied, options: texts.satisfaction, isScale: true },
  {
    name: 'nps',
    text: texts.recommend,
    options: [texts.notLikely, ...Array.from({ length: 9 }, () => ''), texts.veryLikely],
    isScale: true,
    hasNumbers: true,
  },
]
