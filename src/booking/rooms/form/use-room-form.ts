import { computed, ref, shallowRef, watch } from 'vue'
import type { RoomEvent } from '../../../base/records/bookings'
import type { Day } from '../../../base/records/common'
import { roundToMinutes } from '../../../base/time/time-utils'
import type { Room } from '../../../data/availability/room'
import { useBuildingTime } from '../../../data/place/building-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useTime } from '../../../data/time-store'
import { useUserInfo } from '../../../data/user/user-info-store'
import { usePendingAction } from '../../../kit/use-action'
import { useIsMounted } from '../../../kit/use-is-mounted'
import type { Person } from '../../form/people/use-people-lookup'
import { useFrozenWhile } from '../../form/use-frozen-while'
import { getUsers } from '../guests/organization-users-api'
import { passCalendarGate } from './calendar-gate'
import * as rules from './meeting'
import { reserveRoom, updateRoomReservation } from './room-requests'
import { pickDay, pickTimes, resolveTimes, type RoomSchedule, type TimeChoice } from './room-times'

const INITIAL_SECTIONS = { schedule: true, addGuests: false, details: false }

/** The state of the room form. `event` is the booking to change, if any. */
export function useRoomForm(props: { readonly room: Room; readonly event?: RoomEvent | undefined }) {
  const building = useCurrentBuilding()
  const { getDisabledDates } = useBuildingTime()
  const { email: userEmail } = useUserInfo()
  const { isPending, run } = usePendingAction()
  const isMounted = useIsMounted()

  const stored = computed(() => rules.toMeeting(props.event, userEmail))
  /** Holds only the user's changes, so that the rest follows the booking when it is changed on another device. */
  const edits = shallowRef<rules.MeetingEdits>({})
  const users = shallowRef<ReadonlyMap<string, Person>>(new Map())
  const meeting = computed((): rules.Meeting => {
    const { attendees, ...fields } = rules.applyEdits(stored.value, edits.value)
    // A booking has only the addresses of its guests.
    return { ...fields, attendees: attendees.map(guest => users.value.get(guest.email) ?? guest) }
  })
  const choice = shallowRef<TimeChoice>({})
  const sections = ref({ ...INITIAL_SECTIONS })

  const schedule = useFrozenWhile(isPending, (): RoomSchedule => {
    const { room, event } = props
    return {
      now: roundToMinutes(1, useTime().now, Math.floor),
      building: { ...building.data, tz: building.tz },
      nonWorkingDays: getDisabledDates(building.data.roomAdvanceBookingPeriod),
      events: room.events.filter(({ reservationId }) => !event || reservationId !== event.reservationId),
      leadTime: room.leadTime,
      maxDurationTime: room.maxDurationTime,
      booking: event,
    }
  })
  const times = computed(() => resolveTimes(schedule.value, choice.value))
  const selection = computed(() => times.value.selection)

  const isLinkReplacedByTeams = computed(() => props.room.calendarKind === 'OFFICE_365' && meeting.value.isTeamsMeeting)
  const errors = computed(() => ({
    title: meeting.value.title.length > rules.MAX_TITLE_LENGTH,
    meetingLink: !isLinkReplacedByTeams.value && !rules.isLinkValid(meeting.value.meetingLink, props.event),
    attendees: sections.value.addGuests && meeting.value.attendees.length > rules.MAX_GUESTS,
  }))
  const isFormValid = computed(
    () => Boolean(selection.value) && !times.value.outsideBookingHours && !Object.values(errors.value).includes(true),
  )
  const hasBeenEdited = computed(() => {
    // A booking always has times, so they are only missing after an edit.
    if (!props.event || !selection.value) return true
    return rules.hasBeenEdited(meeting.value, selection.value, props.event, userEmail)
  })

  function edit(changes: Partial<rules.Meeting>) {
    edits.value = rules.getEdits({ ...meeting.value, ...changes }, stored.value)
  }

  function choose(times: TimeChoice) {
    choice.value = pickTimes(schedule.value, times)
  }

  function chooseDay(day: Day) {
    choice.value = pickDay(schedule.value, day, choice.value.hours)
  }

  async function loadUsers() {
    const found = await getUsers('', true).catch(() => [])
    users.value = new Map(found.map(user => [user.email, user]))
  }

  function reset() {
    edits.value = {}
    choice.value = {}
    sections.value = { ...INITIAL_SECTIONS }
  }

  /** Submits the displayed values. Calls `onAccepted` only if the form is still mounted when the server accepts. */
  async function submit(onAccepted: () => void) {
    if (!selection.value || !isFormValid.value || !hasBeenEdited.value) return
    const { room, event: booking } = props
    const request = rules.getReservationParameters(meeting.value, selection.value, {
      roomId: room.id,
      userEmail,
      booking,
    })
    // Submitting accepts the displayed times. If the room is taken by now, they are not replaced.
    if (choice.value.day) choice.value = { ...choice.value, isPicked: true }
    await run(async () => {
      if (!(await passCalendarGate(room.id))) return
      const isAccepted = await (booking ? updateRoomReservation(request, booking) : reserveRoom(request))
      if (isAccepted && isMounted()) onAccepted()
    })
  }

  if (props.event) void loadUsers()

  // Stores the displayed times as the choice: default times then stay while they are available, and a chosen time that
  // was lost to another booking stays empty until the user picks again.
  watch(
    times,
    ({ day, start, end, selection }) => {
      const { isPicked } = choice.value
      const followsBooking = props.event && !choice.value.day
      if (followsBooking || !(selection || isPicked)) return
      if (start !== choice.value.start || end !== choice.value.end) choice.value = { ...choice.value, day, start, end }
    },
    { immediate: true },
  )

  return {
    meeting,
    edit,
    choose,
    chooseDay,
    sections,
    schedule,
    times,
    isLinkReplacedByTeams,
    errors,
    isFormValid,
    hasBeenEdited,
    isPending,
    reset,
    submit,
  }
}
