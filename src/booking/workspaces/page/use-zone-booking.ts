import { readonly, ref } from 'vue'
import type { Day, Id } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { openDialog } from '../../../kit/modals/open-dialog'
import { usePendingAction } from '../../../kit/use-action'
import { useBookableZones } from '../use-bookable-zones'
import { parseVisitorText, toVisitorText, type Visitor } from '../visitor'
import type { Spot, SpotReservation } from '../zone-schedule'
import {
  hideZoneFailureToasts,
  sendBookingRequest,
  sendCancelRequest,
  showReserveFailure,
  showReserveSuccess,
} from './zone-requests'

const DIALOG_OPTIONS = { closeWithPage: true }

/** The "Reserve" and "Remove" actions. Only one runs at a time, and it stays pending until `refresh` has finished. */
export function useZoneBooking(refresh: () => Promise<void>) {
  const bookSpot = useBookableZones()
  const building = useCurrentBuilding()
  const { run } = usePendingAction()
  /** Set while requests are in flight. `spotId` is the zone being reserved; it is absent for a cancellation. */
  const pending = ref<{ spotId?: Id }>()

  async function sendAndRefresh(subject: { spotId?: Id }, send: () => Promise<unknown>) {
    pending.value = subject
    hideZoneFailureToasts()
    await send()
    await refresh()
    pending.value = undefined
  }

  /** Prompts for whom to reserve. Resolves with the encoded visitor, "" for the user, or undefined if cancelled. */
  async function choosePerson(spot: Spot, day: Day): Promise<string | undefined> {
    if (!building.data.allowWorkspaceReservationVisitors) return ''
    const details = bookSpot.bookingDetailsForSpotAndDate(spot, day)
    const choice: { isForUser?: boolean; visitor?: Visitor } = {}

    const onChoose = (isForUser: boolean) => (choice.isForUser = isForUser)
    const facts = { spotName: spot.spotName, date: dateFormatters.fullDay(day) }
    if (!(await openDialog('book-spot-modal-confirm', { ...facts, ...details, onChoose }, DIALOG_OPTIONS))) return
    if (choice.isForUser) return ''

    const onReserve = (visitor: Visitor) => (choice.visitor = visitor)
    await openDialog('book-spot-modal-visitor', { visitorsLeft: details.visitorsLeft, onReserve }, DIALOG_OPTIONS)
    return choice.visitor && toVisitorText(choice.visitor)
  }

  /** A person holds one place per day, so their other reservation of that day is cancelled first. */
  async function moveReservation(spot: Spot, day: Day, visitor: string) {
    // The list may be minutes old and lack a reservation made on another device. The person would end up with two.
    await refresh()
    // The day may have ended while a dialog was open.
    const current = bookSpot.spotsForDate(day).find(({ spotId }) => spotId === spot.spotId)
    if (bookSpot.hasFailed || !current) return showReserveFailure()
    const conflict = bookSpot.bookingForDate(day, visitor)
    if (conflict?.spotId === spot.spotId) return showReserveSuccess()
    // Others may have taken the last place. The person's other reservation stays then.
    if (current.remainingAvailability === 0) return showReserveFailure()
    const occupant = { buildingId: building.data.id, day, visitor }
    if (conflict && !(await sendCancelRequest(conflict, occupant, { isConflict: true }))) return
    await sendBookingRequest(current, occupant, conflict)
  }

  const reserve = (spot: Spot, day: Day) =>
    run(async () => {
      const visitor = await choosePerson(spot, day)
      if (visitor === undefined) return
      await sendAndRefresh({ spotId: spot.spotId }, () => moveReservation(spot, day, visitor))
    })

  const cancel = (reservation: SpotReservation, day: Day) =>
    run(async () => {
      const { spotName, visitor } = reservation
      const props = {
        spotName,
        date: dateFormatters.fullDay(day),
        onBehalfOf: visitor ? parseVisitorText(visitor) : null,
      }
      if (!(await openDialog('book-spot-modal-cancel', props, DIALOG_OPTIONS))) return
      const occupant = { buildingId: building.data.id, day, visitor }
      await sendAndRefresh({}, () => sendCancelRequest(reservation, occupant))
    })

  return { pending: readonly(pending), reserve, cancel }
}
