import type { Day, Id, Ms } from '../../base/records/common'
import { knownTimeZone } from '../../base/time/time-zone'
import { useTime } from '../../data/time-store'
import type { ShiftRecord } from '../api/schemas'
import { formats } from './formats'
import { dayIn, parseInstant } from './location-time'

/** One shift. Its days and times are in its location's time zone, not the device's. */
export class ShiftDay {
  readonly planId: Id
  readonly recordId: Id
  readonly timeZone: string
  /** NaN if the record has no such time. */
  readonly start: Ms
  readonly end: Ms
  readonly startDay: Day

  constructor(readonly record: ShiftRecord) {
    this.planId = record.planId
    this.recordId = record.recordId
    this.timeZone = knownTimeZone(record.timezoneName)
    this.start = parseInstant(record.startTime)
    this.end = parseInstant(record.endTime)
    this.startDay = dayIn(this.start, this.timeZone)
  }

  get accepted() {
    return this.record.acceptanceStatus === 'Accepted'
  }

  get rejected() {
    return this.record.acceptanceStatus === 'Rejected'
  }

  get hasStarted() {
    return useTime().now > this.start
  }

  get hasPassed() {
    return useTime().now > this.end
  }

  /** The shift starts or ends today. */
  get isToday() {
    return [this.startDay, dayIn(this.end, this.timeZone)].includes(dayIn(useTime().now, this.timeZone))
  }

  /** The day-of survey must still be completed before the entry pass is valid. */
  get awaitsSurvey() {
    return this.record.dayOfSurveyNeeded && !this.record.isDayOfSurveyCompleted
  }

  get formattedStartDateLong() {
    return formats.shiftDay(this.startDay)
  }

  get formattedStartTime() {
    return formats.shiftTime(this.start, this.timeZone)
  }

  get formattedEndTime() {
    return formats.shiftTime(this.end, this.timeZone)
  }
}
