import type { ShiftDay } from '../models/shift-day'

/** What the user can do next with a shift. Only the next accepted shift leads to a pass, and only on its day. */
export function nextStepOf(shift: ShiftDay, nextReadyShiftDay: ShiftDay | undefined) {
  if (!shift.accepted) return 'respond'
  if (shift.recordId !== nextReadyShiftDay?.recordId || !shift.isToday) return 'waitForDay'
  if (!shift.awaitsSurvey) return 'showPass'
  return shift.record.dayOfSurveyUrl ? 'takeSurvey' : 'waitForSurvey'
}
