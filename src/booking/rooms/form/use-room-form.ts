import { computed, ref, shallowRef, watch } from 'vue'
import type { RoomEvent } from '../../../base/records/bookings'
import { roundToMinutes } from '../../../base/time/time-utils'
import { toDayText } from '../../../base/time/zoned-time'
import type { Room } from '../../../data/availability/room'
import { useBuildingTime } from '../../../data/place/building-time'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { useTime } from '../../../data/time-store'
import { useUserInfo } from '../../../data/user/user-info-store'
import { usePendingAction } from '../../../kit/use-action'
import { useIsMounted } from '../../../kit/use-is-mounted'
import { useFrozenWhile } from '../../form/use-frozen-while'
import { getUsers } from '../guests/organization-users-api'
import { passCalendarGate } from './calendar-gate'
import * as rules from './meeting'
import { reserveRoom, updateRoomReservation } from './room-requests'
import { resolveTimes, type RoomSchedule, type TimeChoice } from './room-times'

const INITIAL_SECTIONS = { schedule: true, addGuests: false, details: false }

/** The state of the room form. `event` is the booking to change, if any. */
export function useRoomForm(props: { readonly room: Room; readonly event?: RoomEvent | undefined }) {
  const building = useCurrentBuilding()
  const { getDisabledDates } = useBuildingTime()
  const { email: userEmail } = useUserInfo()
  const { isPending, run } = usePendingAction()
  const isMounted = useIsMounted()

  const meeting = ref(rules.toMeeting(props.event, userEmail))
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
    if (!props.event) return true
    return selection.value !== undefined && rules.hasBeenEdited(meeting.value, selection.value, props.event, userEmail)
  })

  /** Replaces guests known only by e-mail address with their user records, so that their names can be shown. */
  async function loadGuestNames() {
    const users = await getUsers('', true).catch(() => [])
    const byEmail = new Map(users.map(user => [user.email, user]))
    meeting.value.attendees = meeting.value.attendees.map(guest => byEmail.get(guest.email) ?? guest)
  }

  function reset() {
    meeting.value = rules.toMeeting(undefined, userEmail)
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
    await run(async () => {
      if (!(await passCalendarGate(room.id))) return
      const isAccepted = await (booking ? updateRoomReservation(request, booking) : reserveRoom(request))
      if (isAccepted && isMounted()) onAccepted()
    })
  }

  if (props.event) {
    const { start, end } = props.event
    choice.value = { day: toDayText(start, building.tz), start, end }
    if (meeting.value.attendees.length) void loadGuestNames()
  }

  // Stores the displayed default times as the choice, so that they do not change while they remain available.
  watch(
    times,
    ({ day, selection: shown }) => {
      if (shown && (shown.start !== choice.value.start || shown.end !== choice.value.end))
        choice.value = { day, ...shown }
    },
    { immediate: true },
  )

  return {
    meeting,
    choice,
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
