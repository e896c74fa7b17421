import type { Day } from '../../../base/records/common'
import { listDays } from './desk-days'

/** The calendar selection: single days in the order in which they were picked, or a range. */
export type DaySelection =
  { type: 'multi'; days: readonly Day[] } | { type: 'range'; start: Day | null; end: Day | null }

/** Without days, the selection is empty. A "multi" selection takes only the first day. */
export function selectDays(type: DaySelection['type'], first: Day | null = null, last = first): DaySelection {
  return type === 'multi'
    ? { type, days: first ? [first] : [] }
    : { type, start: first, end: last === first ? null : last }
}

export function getSelectedDays(selection: DaySelection): readonly Day[] {
  if (selection.type === 'multi') return selection.days
  return selection.start ? listDays(selection.start, selection.end ?? selection.start) : []
}
