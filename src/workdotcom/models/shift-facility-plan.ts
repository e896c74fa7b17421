import { parseReply } from '../../base/parse-reply'
import type { Day, Id } from '../../base/records/common'
import { deviceTimeZone, knownTimeZone } from '../../base/time/time-zone'
import { useTime } from '../../data/time-store'
import { shiftSchema, type PlanRecord, type ShiftRecord } from '../api/schemas'
import { dayIn, parseTimeOfDay } from './location-time'
import { ShiftDay } from './shift-day'

const deviceToday = () => dayIn(useTime().now, deviceTimeZone())

/** The shifts of one location within a range of days. */
export class ShiftFacilityPlan {
  readonly planId: Id
  readonly timeZone: string
  readonly shifts: readonly ShiftDay[]

  constructor(readonly record: PlanRecord) {
    this.planId = record.planId
    this.timeZone = knownTimeZone(record.timezoneName)
    this.shifts = record.shifts.map(shift => this.createShiftDay(shift))
  }

  get isManaged() {
    return this.record.schedulingMode === 'Managed scheduling'
  }

  get isSelfScheduled() {
    return this.record.schedulingMode === 'Self-service scheduling'
  }

  get dueDatePassed() {
    return this.record.dueDate !== '' && this.record.dueDate < deviceToday()
  }

  /** Also true without an end date. */
  get hasEnded() {
    return this.record.endDate < deviceToday()
  }

  /** In minutes since midnight at the location. */
  get defaultStartTime() {
    return parseTimeOfDay(this.record.defaultStartTime)
  }

  /** The key by which plans with the same days are grouped. */
  get formattedDateRange() {
    const { startDate, endDate } = this.record
    return startDate && endDate ? `${startDate}-${endDate}` : ''
  }

  get activeShiftDays() {
    return this.shifts.filter(shift => !shift.hasPassed && !shift.rejected)
  }

  getShiftOnDate(day: Day) {
    return this.shifts.find(shift => shift.startDay === day && !shift.rejected)
  }

  /** The shift inherits the plan's id and time zone unless it has its own. */
  createShiftDay(fields: Partial<ShiftRecord>) {
    const record = parseReply(shiftSchema, fields)
    return new ShiftDay({
      ...record,
      planId: record.planId || this.planId,
      timezoneName: record.timezoneName || this.timeZone,
    })
  }

  /** A copy of the plan in which `shift` is added, or replaces the shift with the same id. */
  withShift(shift: ShiftRecord) {
    const others = this.record.shifts.filter(({ recordId }) => recordId !== shift.recordId)
    return new ShiftFacilityPlan({ ...this.record, shifts: [...others, shift] })
  }
}
