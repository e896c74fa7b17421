import { texts } from './texts'

export interface Question {
  /** The element id. */
  id: string
  /** The field name under which the answer is submitted. */
  name: 'more_productive' | 'satisfaction' | 'nps'
  text: string
  /** Labels, indexed by answer value. An empty label shows only the number. */
  options: readonly string[]
  /** A scale shows labels only at its two ends. */
  isScale?: boolean
  hasNumbers?: boolean
}

export const questions: readonly Question[] = [
  {
    id: 'survey-productive',
    name: 'more_productive',
    text: texts.productive,
    options: [texts.noMore, '0-10%', '10-20%', '20-30%', '>30%'],
  },
  {
    id: 'survey-satisfaction',
    name: 'satisfaction',
    text: texts.satisfied,
    options: texts.satisfaction,
    isScale: true,
  },
  {
    id: 'survey-recommend',
    name: 'nps',
    text: texts.recommend,
    options: [texts.notLikely, ...Array.from({ length: 9 }, () => ''), texts.veryLikely],
    isScale: true,
    hasNumbers: true,
  },
]
