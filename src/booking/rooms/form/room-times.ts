import type { RoomEvent } from '../../../base/records/bookings'
import type { Day, Hms, Ms } from '../../../base/records/common'
import { addDays } from '../../../base/time/days'
import { roundToMinutes, sinceMidnight, type TimeRange } from '../../../base/time/time-utils'
import { DAY, HOUR, MINUTE, toWallClock } from '../../../base/time/time-zone'
import { allIntervalsBetween, atTimeOfDay, getDaysOf, getEndOfDay, toDayText } from '../../../base/time/zoned-time'
import { roomAvailabilityStatus } from '../../../data/availability/availability'
import { getRoomHours, type BookingRules } from '../../../data/availability/bookable-hours'
import { Calendar, MIN_BOOKING_MINUTES } from '../../../data/availability/calendar'

const STEP = MIN_BOOKING_MINUTES * MINUTE

/** Everything that decides when a room can be booked. */
export interface RoomSchedule {
  /** Rounded to a whole minute. */
  now: Ms
  building: BookingRules
  nonWorkingDays: readonly Day[]
  /** The room's bookings, without the one being changed. */
  events: readonly RoomEvent[]
  /** In minutes. Missing or 0 means no limit. */
  leadTime?: number | null | undefined
  maxDurationTime?: number | null | undefined
  /** The booking being changed. */
  booking?: TimeRange | undefined
}

/**
 * The day and times in the form. They may be incomplete or no longer available. Without a day, the form shows the
 * booking being changed, or today.
 */
export interface TimeChoice {
  day?: Day | undefined
  start?: Ms | undefined
  end?: Ms | undefined
  /** Whether the user chose the times. If they become unavailable, they are cleared, but default times are replaced. */
  isPicked?: boolean
  /** The hours that the user last chose, on any day. Null if they are only the defaults of the search. */
  hours?: TimeRange | null | undefined
}

const getToday = ({ now, building }: RoomSchedule) => toDayText(now, building.tz)
const nextGridTime = (time: Ms) => roundToMinutes(MIN_BOOKING_MINUTES, time)
const truncateTimes = (times: Ms[], from: Ms, minutes: number | null | undefined) =>
  minutes ? times.filter(time => time <= from + minutes * MINUTE) : times

function getHours({ building: { tz, dayStart, dayEnd } }: RoomSchedule, day: Day) {
  const at = (time: Hms, whenNotSet: Ms) => atTimeOfDay(day, sinceMidnight(time, whenNotSet), tz)
  const lastInstant = getEndOfDay(day, tz)
  return { opening: at(dayStart, 0), closing: Math.min(at(dayEnd, DAY), lastInstant + 1), lastInstant }
}

function getCalendar(schedule: RoomSchedule, day: Day) {
  const { events, now, leadTime, maxDurationTime } = schedule
  return new Calendar(events, { now, cutoff: getHours(schedule, day).lastInstant, leadTime, maxDurationTime })
}

const isPastClosing = (schedule: RoomSchedule, day: Day) => schedule.now > getHours(schedule, day).closing

function allIntervalsToEndOfDay(schedule: RoomSchedule, day: Day): Ms[] {
  const { now } = schedule
  const { opening, closing } = getHours(schedule, day)
  if (now <= opening) return allIntervalsBetween(opening, closing - STEP)
  return [...new Set([now, ...allIntervalsBetween(nextGridTime(now), closing - STEP)])]
}

function getStartTimes(schedule: RoomSchedule, day: Day): Ms[] {
  if (schedule.nonWorkingDays.includes(day)) return []
  const { now, booking, leadTime } = schedule
  const calendar = getCalendar(schedule, day)
  const free = allIntervalsToEndOfDay(schedule, day).filter(time => !calendar.isBusyAt(time))
  const keepsOwnStart = booking && day === getToday(schedule) && booking.start < (free[0] ?? -Infinity)
  return truncateTimes(keepsOwnStart ? [booking.start, ...free] : free, now, leadTime)
}

function getEndTimes(schedule: RoomSchedule, day: Day, start: Ms): Ms[] {
  const { closing, lastInstant } = getHours(schedule, day)
  const next = getCalendar(schedule, day).getNextEvent(start)
  const grid = allIntervalsBetween(nextGridTime(start) + STEP, Math.min(next?.start ?? Infinity, closing, lastInstant))
  const endsAtMidnight = !next && closing > lastInstant
  const ends = truncateTimes(endsAtMidnight ? [...grid, lastInstant] : grid, start, schedule.maxDurationTime)
  // After closing time there is no valid end, so the disabled end field displays one hour after the start.
  return !ends.length && isPastClosing(schedule, day) ? [start + HOUR] : ends
}

const isWithin = (time: Ms | undefined, times: Ms[]): time is Ms =>
  time !== undefined && times.length > 0 && times[0]! <= time && time <= times.at(-1)!

/** Adds the times that the options lack, such as 10:07 from a booking made in another calendar. */
const including = (times: Ms[], ...others: (Ms | undefined)[]) =>
  [...new Set([...times, ...others.filter(time => time !== undefined)])].sort((a, b) => a - b)

const isPartOf = (booking: TimeRange | undefined, start = NaN, end = NaN) =>
  booking !== undefined && booking.start <= start && start < end && end <= booking.end

function resolveStart(schedule: RoomSchedule, day: Day, starts: Ms[], { start, end, isPicked }: TimeChoice) {
  const { now, booking } = schedule
  const [first] = starts
  if (start === undefined) return isPicked ? undefined : first
  // A chosen "now" advances with the clock, but a booking in progress keeps its start.
  const current = start === booking?.start ? start : Math.max(start, now)
  if (isPartOf(booking, current, end)) return current
  if (isWithin(current, starts) && !getCalendar(schedule, day).isBusyAt(current)) return current
  return isPicked || (first !== undefined && current > first) ? undefined : first
}

function resolveEnd(start: Ms | undefined, ends: Ms[], { end, isPicked }: TimeChoice) {
  // While the start is missing, the chosen end is kept for the next start.
  if (start === undefined || isWithin(end, ends)) return end
  return isPicked ? undefined : (ends[1] ?? ends[0])
}

/**
 * The options of the form's fields, and the possible day, start and end that are closest to the choice. The booking
 * being changed can always keep its own times or be shortened, even if it was made in another calendar and is outside
 * this app's limits.
 */
export function resolveTimes(schedule: RoomSchedule, choice: TimeChoice) {
  const { booking } = schedule
  const { tz } = schedule.building
  const today = getToday(schedule)
  const keepsBooking = booking !== undefined && choice.day === undefined
  const chosen = keepsBooking ? { start: booking.start, end: booking.end } : choice
  const day = keepsBooking ? toDayText(booking.start, tz) : choice.day && choice.day > today ? choice.day : today
  const ifOnDay = (time: Ms | undefined) => (time !== undefined && toDayText(time, tz) === day ? time : undefined)

  const starts = getStartTimes(schedule, day)
  const start = resolveStart(schedule, day, starts, { ...chosen, start: ifOnDay(chosen.start) })
  const ends = start === undefined ? [] : getEndTimes(schedule, day, start)
  // A booking from another calendar may end at midnight, which the form shows as the day's last millisecond.
  const chosenEnd = ifOnDay(chosen.end) ?? ifOnDay(chosen.end && chosen.end - 1)
  const end = isPartOf(booking, start, chosen.end) ? chosen.end : resolveEnd(start, ends, { ...choice, end: chosenEnd })

  // The booking's own start and end stay on offer unless picking them would make it longer.
  const ownStart = isPartOf(booking, booking?.start, end) ? booking?.start : undefined
  const ownEnd = isPartOf(booking, start, booking?.end) ? booking?.end : undefined

  const isNonWorkingDay = schedule.nonWorkingDays.includes(day)
  const isClosed = isPastClosing(schedule, day)
  return {
    day,
    start,
    end,
    selection: start !== undefined && end !== undefined ? { start, end } : undefined,
    startTimes: including(starts, start, ownStart),
    endTimes: start === undefined ? [] : including(ends, end, ownEnd),
    areTimesDisabled: isNonWorkingDay || isClosed,
    outsideBookingHours: isClosed && !keepsBooking,
  }
}

export type RoomTimes = ReturnType<typeof resolveTimes>

const toPickedTimes = ({ booking }: RoomSchedule, choice: TimeChoice): TimeChoice =>
  booking && choice.start === booking.start && choice.end === booking.end ? {} : { ...choice, isPicked: true }

/** The choice after the user has picked a time. If the other time does not fit it, that one is replaced, once. */
export function pickTimes(schedule: RoomSchedule, choice: TimeChoice): TimeChoice {
  if (choice.start === undefined) return choice
  const { day, start, end, selection } = resolveTimes(schedule, choice)
  return toPickedTimes(schedule, { day, start, end, hours: choice.hours === undefined ? selection : choice.hours })
}

/**
 * The choice after the user has picked a day. It starts from the hours last chosen, or else from those of the booking
 * being changed, at the same time of day. A time that is not possible on the new day is cleared.
 */
export function pickDay(schedule: RoomSchedule, day: Day, hours: TimeChoice['hours']): TimeChoice {
  const { now, booking } = schedule
  const { tz } = schedule.building
  const { start, end } = hours ?? booking ?? {}
  if (start === undefined || end === undefined) return { day }
  const firstDay = toDayText(start, tz)
  if (day === firstDay) return toPickedTimes(schedule, { day, start, end, hours })
  const move = (time: Ms) => atTimeOfDay(day, toWallClock(time, tz) - Date.parse(firstDay), tz)
  // A start "now" may lie between two grid times, which would look odd on another day.
  const newStart = move(start <= now && start !== booking?.start ? nextGridTime(start) : start)
  const isPast = newStart < now && newStart !== booking?.start
  return toPickedTimes(schedule, { day, start: isPast ? undefined : newStart, end: move(end), hours })
}

function isFullyBooked(schedule: RoomSchedule, day: Day): boolean {
  const { opening: start, closing: end } = getHours(schedule, day)
  const { status } = roomAvailabilityStatus(
    schedule.events,
    getRoomHours(schedule.building, schedule.now, { start, end }),
  )
  return ['busy', 'reserved', 'full'].includes(status)
}

/** The first and last day of the date picker, and the days in between that cannot be picked. */
export function getDateRangeLimits(schedule: RoomSchedule): TimeRange<Day> & { disabledDates: readonly Day[] } {
  const { building, leadTime, nonWorkingDays, booking } = schedule
  const today = getToday(schedule)
  const length = Math.min(building.roomAdvanceBookingPeriod, leadTime ? Math.ceil((leadTime * MINUTE) / DAY) : Infinity)
  const range = { start: today, end: addDays(today, length - 1) }
  if (leadTime) return { ...range, disabledDates: [] }
  const days = Array.from({ length }, (_, ahead) => addDays(today, ahead))
  const fullDays = booking ? [] : days.filter(day => isFullyBooked(schedule, day))
  return { ...range, disabledDates: [...nonWorkingDays, ...fullDays] }
}

/** Prefills the form with the times from the URL. Returns an empty choice if their day is not selectable. */
export function prefillFromAddress(schedule: RoomSchedule, { start, end }: TimeRange): TimeChoice {
  const day = toDayText(start, schedule.building.tz)
  const limits = getDateRangeLimits(schedule)
  return day < limits.start || day > limits.end || limits.disabledDates.includes(day)
    ? {}
    : { day, start, end, hours: { start, end } }
}

const canBookOn = (schedule: RoomSchedule, day: Day) =>
  !isPastClosing(schedule, day) &&
  getStartTimes(schedule, day).some(start => getEndTimes(schedule, day, start).length > 0)

/**
 * Prefills the form with the search's time filter. A range of several days is shortened to the first day on which the
 * room can be booked from the chosen time, or else at all, and ends at the same time of day if the room is free until
 * then. On a later day, times that the user has not chosen become the first free ones.
 */
export function prefillFromSubfilters(schedule: RoomSchedule, window: Omit<TimeChoice, 'day'>): TimeChoice {
  const { end } = window
  if (!window.start) return {}
  const { tz } = schedule.building
  const from = roundToMinutes(1, window.start, Math.floor)
  const firstDay = toDayText(from, tz)
  // By default the search starts now or at opening time. Any free time then fits.
  const isStartChosen = from > Math.max(schedule.now, getHours(schedule, firstDay).opening)
  const getStartOn = (day: Day) => {
    if (day === firstDay) return from
    return isStartChosen ? atTimeOfDay(day, toWallClock(from, tz) % DAY, tz) : getStartTimes(schedule, day)[0]!
  }
  const days = (end ? getDaysOf({ start: from, end }, tz) : []).filter(day => canBookOn(schedule, day))
  const fitsOn = (day: Day) => !isStartChosen || getStartTimes(schedule, day).includes(getStartOn(day))
  const day = days.find(fitsOn) ?? days[0] ?? firstDay
  const start = getStartOn(day)
  if (!end) return { day, start }
  // An end at midnight belongs to the day before it, whose last millisecond stands for it.
  const endOnDay = Math.min(atTimeOfDay(day, (toWallClock(end - 1, tz) % DAY) + 1, tz), getEndOfDay(day, tz))
  // By default the search ends at closing time or at the end of the day.
  const isTimeChosen = isStartChosen || endOnDay < getHours(schedule, day).closing - MINUTE
  if (!isTimeChosen && day !== firstDay) return { day }
  const fits = start >= schedule.now && getCalendar(schedule, day).canFitEvent(start, (endOnDay - start) / MINUTE)
  return { day, start, end: fits ? endOnDay : end, hours: isTimeChosen ? { start, end: endOnDay } : null }
}
