/*
 * Tests how meetings are read from card content, picked for today, grouped and formatted, and how
 * their removal behaves. Most tests share one list, read through `readMeetingsContent` as a card's
 * would be. The last test runs the real action handlers in a mounted component, with the booking
 * channel mocked.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { roomChannel } from '../../../data/reservations/channels'
import { useUserReservationsSubscription } from '../../../data/reservations/user-reservations-store'
import { StreamError } from '../../../data/stream/messages'
import { websocketService } from '../../../data/stream/websocket-service'
import { isOccurring, readMeetingsContent, shortTime } from './meeting'
import { groupByMonthAndDay, todayOnly } from './meeting-schedule'
import { useMeetingActions } from './use-meeting-actions'

const read = (meetings: unknown) => readMeetingsContent({ content: { meetings } } as HomeCard).meetings
/**
 * Without an offset the string is read in the device's time zone, like the start and end times of
 * the shared list.
 */
const at = (time: string) => new Date(`2026-12-21T${time}`).getTime()

/**
 * The January meeting comes first, so the tests fail if the list is not sorted. The last one ends
 * on the next date, which keeps it out of today's meetings.
 */
const meetings = read([
  { id: 'next year', startTime: '2027-01-04T09:00', endTime: '2027-01-04T10:00' },
  ...['09', '11', '13', '15'].map(id => ({ id, startTime: `2026-12-21T${id}:00`, endTime: `2026-12-21T${id}:30` })),
  { id: 'until midnight', startTime: '2026-12-21T23:00', endTime: '2026-12-22T00:00' },
])

// At 15:10 the next meeting is the fourth, so the list is cut to its last three: 11, 13 and 15. At
// 22:00 all four have ended, and the last three of the day remain.
test.each([
  ['08:00', '09 11 13'],
  ['09:29', '09 11 13'],
  ['09:30', '11 13 15'],
  ['15:10', '11 13 15'],
  ['22:00', '11 13 15'],
])("at %s today's meetings are %s", (time, ids) => {
  expect(todayOnly(meetings, at(time)).map(({ id }) => id)).toEqual(ids.split(' '))
})

test('a meeting runs from its start until just before its end', () => {
  // One minute before the start, the start itself and the end itself. `meetings[1]` runs from 9:00
  // to 9:30.
  const times = ['08:59', '09:00', '09:30']
  expect(times.map(time => isOccurring(meetings[1]!, at(time)))).toEqual([false, true, false])
})

test('sorts meetings and groups them by month and day', () => {
  const groups = groupByMonthAndDay(meetings).map(({ name, days }) => [
    name,
    days.map(day => [day.name, day.items.length]),
  ])
  // Days go by the start time, so the meeting until midnight counts as the fifth of December 21.
  expect(groups).toEqual([
    ['December', [['Dec 21', 5]]],
    ['January', [['Jan 4', 1]]],
  ])
})

test('accepts numeric ids and a status in any letter case, and skips a meeting without times', () => {
  // The two offset notations both mean UTC, which makes the expected start independent of the
  // device's time zone.
  const times = { startTime: '2026-12-21T09:00:00+0000', endTime: '2026-12-21T10:00:00Z' }
  const entries = [
    { ...times, id: null, auraloBookingId: 7, responseStatus: 'Tentatively Accepted' },
    { ...times, id: 'a', auraloBookingId: '0', responseStatus: null },
    { id: 'broken' },
  ]
  // The null id is replaced by the booking id 7, read as text. The entry without times is missing.
  expect(read(entries)).toMatchObject([
    { id: '7', auraloBookingId: '7', status: 'maybe', startDateTime: Date.UTC(2026, 11, 21, 9) },
    { id: 'a', auraloBookingId: '', status: 'default' },
  ])
})

test('short times use a twelve-hour clock', () => {
  expect(['00:05', '09:30', '12:05'].map(time => shortTime(at(time)))).toEqual(['12:05a', '9:30a', '12:05p'])
})

test('a meeting can be removed again only if its removal has failed', async () => {
  setActivePinia(createPinia())
  const booking = { id: 7, title: 'Review', start: at('09:00'), end: at('10:00') }
  // The numeric id 7 has to match the text '7' of the meeting below.
  useUserReservationsSubscription().response = { room: [booking as never], desk: [] }
  const cancel = vi
    .spyOn(roomChannel, 'cancelReservation')
    .mockRejectedValueOnce(new StreamError('cancel_FAIL'))
    .mockResolvedValue()
  vi.spyOn(websocketService, 'doAction').mockResolvedValue([])
  let actions!: ReturnType<typeof useMeetingActions>
  const refresh = () => Promise.resolve()
  // The handlers need a component instance, so they are created in the `setup` of one that renders
  // nothing.
  mount({ setup: () => ((actions = useMeetingActions(() => ({}) as HomeCard, refresh)), () => null) })
  const [meeting] = read([{ startTime: '2026-12-21T09:00', endTime: '2026-12-21T10:00', auraloBookingId: '7' }])
  // The first click sends a request that fails, so the second may send another. That one succeeds,
  // and the third click sends none: the count stays at 2.
  for (const requests of [1, 2, 2]) {
    await actions.onRemoveClick(meeting!)
    expect(cancel).toHaveBeenCalledTimes(requests)
  }
})
