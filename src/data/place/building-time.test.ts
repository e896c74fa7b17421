/*
 * Checks that the current day, the disabled dates and the booking hours follow the building's time
 * zone, and when the desk form has a day to offer. The first test swaps the building in the store
 * and reuses the same helpers, which look up the zone whenever they are read.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { hasDeskDay, useBuildingTime } from './building-time'
import { useCurrentBuilding } from './current-building-store'

test('computes days and booking hours in the time zone of the building, not of the device', () => {
  // In San Francisco it is still Thursday evening.
  vi.useFakeTimers({ now: new Date('2026-12-18T03:30:00Z') })
  setActivePinia(createPinia())
  const building = useCurrentBuilding()
  building.replace({ tz: 'America/Los_Angeles', nonWorkingDays: [6, 7], deskReservationEnd: '19:00' })
  const { getDisabledDates, isDateToday, isOutsideBookingHours, buildingNow } = useBuildingTime()
  // It is 19:30 on the 17th there, so the range runs from the 17th to the 23rd.
  expect(getDisabledDates(6)).toEqual(['2026-12-19', '2026-12-20'])
  expect(buildingNow.value.getHours()).toBe(19)
  expect([isDateToday('2026-12-17'), isDateToday('2026-12-18')]).toEqual([true, false])
  expect([isOutsideBookingHours('2026-12-17'), isOutsideBookingHours('2026-12-18')]).toEqual([true, false])
  building.replace({ tz: 'Europe/Berlin' })
  expect(isDateToday('2026-12-18')).toBe(true)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // An unknown zone leaves the time unshifted.
  building.replace({ tz: 'Europe/Nowhere' })
  expect(buildingNow.value.getTime()).toBe(Date.now())
})

// On Saturday, one day ahead reaches only Sunday, while two reach Monday. With zero days ahead,
// days off are not checked at all.
test.each([
  ['on Friday', '18T12:00', 1, true],
  ['on Friday after closing time', '18T18:30', 1, false],
  ['on Saturday', '19T12:00', 1, false],
  ['on Saturday, if Monday can be booked', '19T12:00', 2, true],
  ['on Sunday', '20T12:00', 1, true],
  ['on Sunday, if only today can be booked', '20T12:00', 0, true],
])('the desk form offers a day %s (%s, %i days ahead): %s', (_when, time, deskAdvanceBookingPeriod, expected) => {
  const hours = { deskReservationStart: '08:00', deskReservationEnd: '18:00' }
  const rules = { tz: 'UTC', nonWorkingDays: [6, 7], ...hours, deskAdvanceBookingPeriod }
  expect(hasDeskDay(rules, Date.parse(`2026-12-${time}Z`))).toBe(expected)
})
